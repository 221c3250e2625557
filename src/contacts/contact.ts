import { numbersOf } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'

/** Returns the mobile number, or else the contact's first other number. */
export const firstNumber = (contact: ContactRecord) => numbersOf(contact)[0] ?? ''
