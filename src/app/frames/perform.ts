import { ask, isBeingAsked } from '@/app/ask'
import { covering, runCall } from '@/app/calls/runCall'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import type { ServiceResult } from '@/services/send'

/** A change on the server, from the question before it to the toast after it. */
export type ServerAction = {
  /** Asked first */
  question?: string
  /** "No" and "Yes" unless told */
  answers?: { no?: string; yes?: string; kind?: 'destroys' }
  send: () => Promise<ServiceResult>
  /** Tells the queries that show what has changed. */
  changed?: () => unknown
  /** The toast; the call's own message unless told. */
  done?: string
  /** Where a failure isn't told in the usual way */
  failure?: Parameters<typeof runCall>[2]
}

const agrees = (question: string, { no = strings.No, yes = strings.Yes, kind }: ServerAction['answers'] = {}) =>
  new Promise<boolean>((resolve) =>
    ask(question, [
      { title: no, kind: 'cancel', run: () => resolve(false) },
      { title: yes, kind, run: () => resolve(true) },
    ]),
  )

/** Completes with whether it was done. The screen stays covered until the lists have followed. */
export async function perform({ question, answers, send, changed, done, failure }: ServerAction) {
  if (question && (isBeingAsked(question) || !(await agrees(question, answers)))) return false
  let message = ''
  const sendAndFollow = async () => {
    const isDone = await runCall(send(), (_data, theirs) => (message = done ?? theirs), failure)
    if (isDone) await changed?.()
    return isDone === true
  }
  const isDone = await covering(sendAndFollow())
  showToast(message)
  return isDone
}
