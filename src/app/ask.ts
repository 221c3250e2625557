import { signal } from './signal'
import { strings } from './strings'

/** A button of a dialog. Without a `kind` it is the main button. The back action chooses the `cancel` button. */
export type Answer = { title: string; run?: () => void; kind?: 'second' | 'cancel' | 'destroys' }
export type Question = { title: string; message: string; answers: Answer[] }

/** The open dialogs, oldest first. Only the first one is shown. */
export const questions = signal<Question[]>([])

export const isAskedAlready = (message: string) => questions.get().some((waiting) => waiting.message === message)

/**
 * Shows a dialog that only closes when the user chooses a button. Ignored if a dialog with this message is already
 * open, for example after a double tap.
 */
export function ask(message: string, answers: Answer[] = [{ title: strings.Ok }], title = strings.AppName) {
  if (!isAskedAlready(message)) questions.set([...questions.get(), { title, message, answers }])
}

export function answer(question: Question, { run }: Answer) {
  if (!questions.get().includes(question)) return
  questions.set(questions.get().filter((waiting) => waiting !== question))
  run?.()
}

/** Shows a confirmation dialog with two buttons: one that cancels, and `yes`, which runs the action. */
export const confirm = (message: string, yes: Answer, { cancel = strings.Cancel, title }: ConfirmOptions = {}) =>
  ask(message, [{ title: cancel, kind: 'cancel' }, yes], title)

type ConfirmOptions = { cancel?: string; title?: string }
