import { copyText } from '@/platform/clipboard'
import { strings } from './strings'
import { showProblem, showToast } from './toast'

/** Puts a text on the clipboard, and tells whether it is there. */
export const copyAndTell = (text: string, words = strings.Copied) =>
  void copyText(text).then(
    () => showToast(words),
    () => showProblem(strings.SomethingWentWrong),
  )
