import { copyText } from '@/platform/clipboard'
import { strings } from './strings'
import { showProblem, showToast } from './toast'

/** Copies a text to the clipboard, and shows whether that worked. */
export const copyWithToast = (text: string, message = strings.Copied) =>
  void copyText(text).then(
    () => showToast(message),
    () => showProblem(strings.SomethingWentWrong),
  )
