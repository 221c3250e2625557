import type { ContactRecord } from '@/services/records'

export const numbersOf = ({ mobile, homePhone, workPhone, altPhone }: ContactRecord) =>
  [mobile, homePhone, workPhone, altPhone].flatMap((number) => (number?.trim() ? [number] : []))

/** A contact without a mobile number goes by the first that it has. */
export const firstNumber = (contact: ContactRecord) => numbersOf(contact)[0] ?? ''
