import { lazy } from 'react'
import type { lookUp, sendOrFind } from './chat/send'

/** What other features use of the conversations. All that is more than a few lines is fetched when it is first drawn. */

/** Draw it inside a `Suspense`. */
export const ContactPickerSheet = lazy(async () => ({
  default: (await import('./chat/ContactSearch')).ContactPickerSheet,
}))

/** The message that a send without an answer has become, if the conversation holds it. */
export const lookUpSent: typeof lookUp = async (...sought) => (await import('./chat/send')).lookUp(...sought)

export const sendOrFindText = async <T>(...sending: Parameters<typeof sendOrFind<T>>) =>
  (await import('./chat/send')).sendOrFind(...sending)

export type { Recipient } from './chat/recipients'
export { messageForm } from './composer/requests'
export type { Unconfirmed } from './composer/writing'
export { changeCustomer } from './chat/customerChange'
