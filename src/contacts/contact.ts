import type { ContactRecord } from '@/services/records'

export const numbersOf = ({ mobile, homePhone, workPhone, altPhone }: ContactRecord) =>
  [mobile, homePhone, workPhone, altPhone].flatMap((number) => (number?.trim() ? [number] : []))

/** Returns the mobile number, or else the contact's first other number. */
export const firstNumber = (contact: ContactRecord) => numbersOf(contact)[0] ?? ''
