import { signal } from './signal'
import { strings } from './strings'

/** A question has one main answer; `cancel` is also the answer of the back action. */
export type Answer = { title: string; run?: () => void; kind?: 'second' | 'cancel' | 'destroys' }
export type Question = { title: string; message: string; answers: Answer[] }

/** The questions that wait for an answer; the first one is shown. */
export const questions = signal<Question[]>([])

export const isBeingAsked = (message: string) => questions.get().some((waiting) => waiting.message === message)

/** Asks in the middle of the screen, and once for a double tap. Only an answer closes the question. */
export function ask(message: string, answers: Answer[] = [{ title: strings.Ok }], title = strings.AppName) {
  if (!isBeingAsked(message)) questions.set([...questions.get(), { title, message, answers }])
}

export function answer(question: Question, { run }: Answer) {
  if (!questions.get().includes(question)) return
  questions.set(questions.get().filter((waiting) => waiting !== question))
  run?.()
}

/** Asks before something is done: "Cancel" (or what `cancel` says), and the answer that does it. */
export const confirm = (message: string, yes: Answer, { cancel = strings.Cancel, title }: ConfirmOptions = {}) =>
  ask(message, [{ title: cancel, kind: 'cancel' }, yes], title)

type ConfirmOptions = { cancel?: string; title?: string }
