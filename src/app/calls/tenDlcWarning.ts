import { ask } from '@/app/ask'
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'

/** Asks what to do when the phone carriers want the business certified before they take its texts. */
export const TenDlcWarningPrompt = (message: string, onAgree: () => void) =>
  ask(message, [
    { title: 'Complete 10DLC Certification Now', run: () => openRoute('DLCStatus') },
    { title: 'Agree to Pay Penalties', run: onAgree },
    { title: strings.Cancel, kind: 'cancel' },
  ])
