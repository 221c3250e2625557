import { ask } from '@/app/ask'
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'

/**
 * Shown when the server holds a text back because the phone carriers haven't certified the business (10DLC). The user
 * can complete the certification, or send the text anyway and pay the carriers' penalties.
 */
export const TenDlcWarningPrompt = (message: string, onAgree: () => void) =>
  ask(message, [
    { title: strings.Complete10DLCCertificationNow, run: () => openRoute('DLCStatus') },
    { title: strings.AgreeToPayPenalties, run: onAgree },
    { title: strings.Cancel, kind: 'cancel' },
  ])
