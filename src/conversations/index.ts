import { lazy } from 'react'
import type { sendOnce as SendOnce } from './chat/sendOnce'

/** What other features may import from this folder. Larger modules are loaded when they are first used. */

/** Needs a `Suspense` around it. */
export const ContactPickerSheet = lazy(async () => ({
  default: (await import('./chat/ContactSearch')).ContactPickerSheet,
}))

export const sendOnce = async <T>(...sending: Parameters<typeof SendOnce<T>>) =>
  (await import('./chat/sendOnce')).sendOnce(...sending)

export { numberToSearch } from './list/numberToSearch'
export type { Recipient } from './chat/recipients'
export { messageForm } from '@/composer/requests'
export type { SentText } from '@/composer/writing'
export { changeCustomer } from './chat/customerChange'
