import { ask } from './ask'
import { openRoute } from './navigation/go'
import { strings } from './strings'

/** Asks what to do when the phone carriers want the business certified before they take its texts. */
export const TenDlcWarningPrompt = (message: string, onAgree: () => void) =>
  ask(message, [
    { title: 'Complete 10DLC Certification Now', run: () => openRoute('DLCStatus') },
    { title: 'Agree to Pay Penalties', run: onAgree },
    { title: strings.Cancel, kind: 'cancel' },
  ])
