import { createContext, useContext, useState, useSyncExternalStore } from 'react'
import { useUnsaved } from '@/app/navigation/unsaved'
import { signal } from '@/app/signal'
import { showProblem } from '@/app/toast'

/** The names of a form's fields that hold a `V`. */
export type NameOf<F, V = unknown> = { [Name in keyof F]-?: F[Name] extends V ? Name : never }[keyof F] & string

/** What keeps a form from being saved, and the fields that turn red for it. */
export type Problem<F> = { message: string; fields?: readonly (keyof F)[] }

export type Check<F> = (values: F) => Problem<F> | undefined

/** `check('email', 'Please enter valid email', ({ email }) => isEmail(email))` */
export const check =
  <F>(field: keyof F, message: string, holds: (values: F) => boolean): Check<F> =>
  (values) =>
    holds(values) ? undefined : { message, fields: [field] }

/** A text of more than blanks, a choice, a ticked box, or a list with something in it. */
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
    /** The server has these values, or those that stand. */
    markSaved: (values = state.get().values) => void (saved = values),
    /** The values as they stand, for handlers. What is drawn reads them by `useValue`. */
    get: () => state.get().values,
    set,
    /** For what the app fills in or puts right by itself: nobody is asked whether that may be lost. */
    amend(change: Partial<F>) {
      if (!isUnsaved()) saved = { ...saved, ...change }
      set(change)
    },
    /** Runs the checks in their order. The first that fails is told, and its field turns red. */
    passes(checks: readonly Check<F>[], tell: (message: string) => void = showProblem) {
      const { values, refusals } = state.get()
      const problem = firstProblem(checks, values)
      state.set({ values, refused: problem?.fields ?? [], refusals: refusals + 1 })
      if (problem) tell(problem.message)
      return !problem
    },
  }
}

export type Form<F extends object> = ReturnType<typeof createForm<F>>

/**
 * A form's ids and values, filled once. They live outside React's state, so that typing draws the one field that reads
 * them and not the screen.
 */
export function useForm<F extends object>(fill: () => F): Form<F> {
  const [form] = useState(() => createForm(fill()))
  useUnsaved(form.isUnsaved)
  return form
}

/** A value, or a text, number or flag that follows from the values. Draws again only when that changes. */
export const useValue = <F extends object, V>(form: Form<F>, pick: (values: F) => V) =>
  useSyncExternalStore(form.state.subscribe, () => pick(form.get()))

export const useIsRefused = <F extends object>({ state }: Form<F>, name: keyof F) =>
  useSyncExternalStore(state.subscribe, () => state.get().refused.includes(name))

/** Inside an editor that only shows its record */
export const ReadOnly = createContext(false)

/** All that a control needs to stand for one field: `<ColorPicker {...useField(form, 'color')} />` */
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

/** `useForm` for a filter, whose choices nobody saves or misses. */
export const useFilter = <F extends object>(fill: () => F): Form<F> => useState(() => createForm(fill()))[0]
