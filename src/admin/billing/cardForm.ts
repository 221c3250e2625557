import { strings } from '@/app/strings'
import { fullName } from '@/app/values'
import { check, type Check } from '@/frames/form'
import type { PaymentProfile, PaymentProfileRequest } from '@/services/payments'

/** Card types as the server spells them ("Matercard", too), by their names in card-validator. */
export const CARD_TYPES: Record<string, string> = {
  'american-express': 'American Express',
  'diners-club': 'Diners Club',
  discover: 'Discover',
  jcb: 'JCB',
  mastercard: 'Matercard',
  visa: 'Visa',
}

export type CardValues = PaymentProfileRequest

/** Groups the digits in fours. Leaves a masked number, such as "XXXXXXXXXXXX4242", unchanged. */
export const handleCardNumber = (typed: string) => typed.replace(/\s/g, '').replace(/\d{4}/g, '$& ').trim()

/** Puts one slash after the two digits of the month, because number pads have none. It can still be deleted. */
export function handleExpiry(typed: string, before: string) {
  if (typed.includes('.') || typed.length > 5) return before
  if (typed.length < before.length || !/^\d\d/.test(typed)) return typed
  const digits = typed.replace(/\D/g, '')
  return `${digits.slice(0, 2)}/${digits.slice(2, 4)}`
}

/** The server never returns a card's expiry date, code and type, so the user has to enter them again. */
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
