import { check, type Check } from '@/app/frames/form'
import { strings } from '@/app/strings'
import { fullName } from '@/app/values'
import type { PaymentProfile, PaymentProfileRequest } from '@/services/payments'

/** The types as the server spells them, by the names that numbers are recognised under. */
export const CARD_TYPES: Record<string, string> = {
  'american-express': 'American Express',
  'diners-club': 'Diners Club',
  discover: 'Discover',
  jcb: 'JCB',
  mastercard: 'Matercard',
  visa: 'Visa',
}

export type CardValues = PaymentProfileRequest

/** Digits in fours. A mask stays as it is. */
export const handleCardNumber = (typed: string) => typed.replace(/\s/g, '').replace(/\d{4}/g, '$& ').trim()

/** The slash comes by itself after the month, but not while it is being deleted. */
export function handleExpiry(typed: string, before: string) {
  if (typed.includes('.') || typed.length > 5) return before
  // A number pad has no slash: one that was deleted, or is missing in a pasted date, comes with the year.
  if (/^\d{3,4}$/.test(typed) && !before.includes('/')) return `${typed.slice(0, 2)}/${typed.slice(2)}`
  return typed.length === 2 && before.length === 1 ? `${typed}/` : typed
}

/** The server never gives expiry, code and type back. */
export const toValues = (card: PaymentProfile = {}): CardValues => ({
  cardNumber: handleCardNumber(card.cardNumber ?? ''),
  cardExpiryDate: '',
  cardType: '',
  cardCode: '',
  nameOnCard: fullName(card),
  address: card.address ?? '',
  city: card.city ?? '',
  state: card.state ?? '',
  zip: String(card.zip ?? ''),
  country: card.country ?? '',
})

const atLeast = (length: number, field: keyof CardValues, message: string) =>
  check<CardValues>(field, message, (values) => values[field].length >= length)

export const checks: Check<CardValues>[] = [
  atLeast(15, 'cardNumber', strings.PleaseEnterCardNumber),
  atLeast(5, 'cardExpiryDate', strings.PleaseEnterCardExpiryDate),
  atLeast(3, 'cardCode', strings.PleaseEnterCardCode),
  atLeast(1, 'cardType', strings.PleaseSelectCardType),
  atLeast(1, 'nameOnCard', strings.PleaseEnterName),
  atLeast(1, 'address', strings.PleaseEnterAddress),
  atLeast(1, 'city', strings.PleaseEnterCity),
  atLeast(1, 'state', strings.PleaseEnterState),
  atLeast(5, 'zip', strings.PleaseEnterZipcode),
  atLeast(1, 'country', strings.PleaseEnterCountry),
]

export const toRequest = (values: CardValues): PaymentProfileRequest => ({
  ...values,
  cardNumber: values.cardNumber.replace(/\s/g, ''),
  nameOnCard: values.nameOnCard.trim(),
  address: values.address.trim(),
  city: values.city.trim(),
  state: values.state.trim(),
  zip: values.zip.trim(),
  country: values.country.trim(),
})
