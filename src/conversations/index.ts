import { lazy } from 'react'

/** What other features use of the conversations. All that is more than a few lines is fetched when it is first drawn. */

/** Draw it inside a `Suspense`. */
export const ContactPickerSheet = lazy(async () => ({
  default: (await import('./chat/ContactSearch')).ContactPickerSheet,
}))

export { nameOf, type Recipient } from './chat/recipients'
export { buildGroupRequest, buildMessageRequest, messageForm } from './composer/requests'
export { changeCustomer } from './chat/customerChange'
