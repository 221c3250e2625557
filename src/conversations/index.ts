import { lazy } from 'react'
import type { sendOnce as SendOnce } from './chat/sendOnce'

/** What other features use of the conversations. All that is more than a few lines is fetched when it is first drawn. */

/** Draw it inside a `Suspense`. */
export const ContactPickerSheet = lazy(async () => ({
  default: (await import('./chat/ContactSearch')).ContactPickerSheet,
}))

export const sendOnce = async <T>(...sending: Parameters<typeof SendOnce<T>>) =>
  (await import('./chat/sendOnce')).sendOnce(...sending)

export { soughtNumber } from './list/soughtNumber'
export type { Recipient } from './chat/recipients'
export { messageForm } from '@/composer/requests'
export type { SentText } from '@/composer/writing'
export { changeCustomer } from './chat/customerChange'
