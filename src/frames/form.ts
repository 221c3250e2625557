import { createContext, useContext, useState, useSyncExternalStore } from 'react'
import { useUnsaved } from '@/app/navigation/unsaved'
import { signal } from '@/app/signal'
import { showProblem } from '@/app/toast'

/** The names of the fields in `F` whose values have the type `V` */
export type NameOf<F, V = unknown> = { [Name in keyof F]-?: F[Name] extends V ? Name : never }[keyof F] & string

/** Why a form can't be saved: a message for the user, and the fields to mark red */
export type Problem<F> = { message: string; fields?: readonly (keyof F)[] }

export type Check<F> = (values: F) => Problem<F> | undefined

/** A check of one field: `check('email', 'Please enter valid email', ({ email }) => isEmail(email))` */
export const check =
  <F>(field: keyof F, message: string, isValid: (values: F) => boolean): Check<F> =>
  (values) =>
    isValid(values) ? undefined : { message, fields: [field] }

/** The field must have a value: a text that isn't blank, a choice, a ticked box, or a list that isn't empty. */
export const required = <F>(field: keyof F, message: string) =>
  check<F>(field, message, ({ [field]: value }) => value != null && value !== false && String(value).trim() !== '')

export function firstProblem<F>(checks: readonly Check<F>[], values: F) {
  for (const each of checks) {
    const problem = each(values)
    if (problem) return problem
  }
}

function createForm<F extends object>(initial: F) {
  const state = signal<{ values: F; refused: readonly (keyof F)[]; refusals: number }>({
    values: initial,
    refused: [],
    refusals: 0,
  })
  let saved = initial
  const isUnsaved = () => JSON.stringify(state.get().values) !== JSON.stringify(saved)

  function set(change: Partial<F>) {
    const { values, refused, refusals } = state.get()
    const stillRefused = refused.filter((name) => !(name in change))
    state.set({ values: { ...values, ...change }, refused: stillRefused, refusals })
  }

  return {
    state,
    isUnsaved,
    /** Call this after a save: these values, by default the current ones, no longer count as unsaved. */
    markSaved: (values = state.get().values) => void (saved = values),
    /** The current values, for event handlers. Components that show a value read it with `useValue` or `useField`. */
    get: () => state.get().values,
    set,
    /** Sets values that the app fills in by itself, such as defaults. They don't count as unsaved input. */
    setDefaults(change: Partial<F>) {
      if (!isUnsaved()) saved = { ...saved, ...change }
      set(change)
    },
    /** Runs the checks in order. Shows the message of the first one that fails, and marks its fields red. */
    passes(checks: readonly Check<F>[], show: (message: string) => void = showProblem) {
      const { values, refusals } = state.get()
      const problem = firstProblem(checks, values)
      state.set({ values, refused: problem?.fields ?? [], refusals: refusals + 1 })
      if (problem) show(problem.message)
      return !problem
    },
  }
}

export type Form<F extends object> = ReturnType<typeof createForm<F>>

/**
 * Creates the form of an editor. `fill` returns its first values and runs only once. The values aren't React state of
 * the screen, so that typing rerenders one field instead of all of them.
 */
export function useForm<F extends object>(fill: () => F): Form<F> {
  const [form] = useState(() => createForm(fill()))
  useUnsaved(form.isUnsaved)
  return form
}

/** Returns what `pick` computes from the form's values, and rerenders only when the result changes: no new objects. */
export const useValue = <F extends object, V>(form: Form<F>, pick: (values: F) => V) =>
  useSyncExternalStore(form.state.subscribe, () => pick(form.get()))

export const useIsRefused = <F extends object>({ state }: Form<F>, name: keyof F) =>
  useSyncExternalStore(state.subscribe, () => state.get().refused.includes(name))

/** True inside an editor that only shows its record */
export const ReadOnly = createContext(false)

/** The props that bind a control to a field: `<ColorPicker {...useField(form, 'color')} />` */
export function useField<F extends object, Name extends keyof F>(form: Form<F>, name: Name) {
  return {
    value: useValue(form, (values) => values[name]),
    onChange(value: F[Name]) {
      const change: Partial<F> = {}
      change[name] = value
      form.set(change)
    },
    isRefused: useIsRefused(form, name),
    disabled: useContext(ReadOnly),
  }
}

/** Like `useForm`, for filters: they have nothing to save, so the user isn't asked before the screen closes. */
export const useFilter = <F extends object>(fill: () => F): Form<F> => useState(() => createForm(fill()))[0]
