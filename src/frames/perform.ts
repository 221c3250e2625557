import { ask, isAskedAlready } from '@/app/ask'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { runCall } from '@/calls/runCall'
import type { ServiceResult } from '@/services/send'

/** A write to the server, with the confirmation before it and the message after it */
export type ServerAction = {
  /** The text of the confirmation dialog. Without it, the request is sent at once. */
  question?: string
  /** The buttons of the dialog. Default: "No" and "Yes". */
  answers?: { no?: string; yes?: string; kind?: 'destroys' }
  send: () => Promise<ServiceResult>
  /** Invalidates the queries that this write affects. */
  changed?: () => unknown
  /** The message after a success. Default: the one that the service function returns. */
  done?: string
  /** Options for `runCall`, if failures need more than the usual message */
  failure?: Parameters<typeof runCall>[2]
}

const confirms = (question: string, { no = strings.No, yes = strings.Yes, kind }: ServerAction['answers'] = {}) =>
  new Promise<boolean>((resolve) =>
    ask(question, [
      { title: no, kind: 'cancel', run: () => resolve(false) },
      { title: yes, kind, run: () => resolve(true) },
    ]),
  )

/** Asks the user, sends the request, and shows the result. Resolves to true if the server accepted the write. */
export async function perform({ question, answers, send, changed, done, failure }: ServerAction) {
  if (question && (isAskedAlready(question) || !(await confirms(question, answers)))) return false
  const isDone = await runCall(send(), (_data, serverMessage) => showToast(done ?? serverMessage), failure)
  if (isDone) void changed?.()
  return isDone === true
}
