import { filled, oneOf, text, tokenId, type Values } from '../../core/fields'
import { endpoint } from '../../core/http'
import { Refusal } from '../../core/refusals'
import { accountOf, nextId, type Client } from '../../core/state'
import { dayMs } from '../../core/time'
import { billingOf, type Card } from './account'

const warnsWithinDays = 31

/** Charges to a card whose number ends like this are always declined. */
const declined = '0002'

const cardFields = {
  tokenId,
  cardNumber: filled,
  cardExpiryDate: filled,
  cardType: oneOf('American Express', 'Diners Club', 'Discover', 'JCB', 'Matercard', 'Visa'),
  cardCode: filled,
  nameOnCard: text,
  address: text,
  city: text,
  state: text,
  zip: text,
  country: text,
}
const idFields = { clientProfileId: text, paymentProfileId: text }

const masked = ({ lastFour }: Card) => lastFour.padStart(16, 'X')

function passesCheckDigit(number: string) {
  const worth = [...number].reverse().map((digit, place) => Number(digit) * (1 + (place % 2)))
  return /^\d{13,19}$/.test(number) && worth.reduce((sum, each) => sum + (each > 9 ? each - 9 : each), 0) % 10 === 0
}

/** Reads and checks the sent card. A masked number ("XXXXXXXXXXXX4242") means that the number hasn't changed. */
function cardFrom(sent: Values<typeof cardFields>, stored?: Card): Card {
  const { cardNumber, cardExpiryDate, cardCode, nameOnCard, address, city, state, zip, country } = sent
  const isKept = stored && cardNumber === masked(stored)
  if (!isKept && !passesCheckDigit(cardNumber)) throw new Refusal('The credit card number is invalid.')
  const [, month, year] = /^(0[1-9]|1[0-2])\/(\d\d)$/.exec(cardExpiryDate) ?? []
  if (!month) throw new Refusal('The expiration date is invalid.')
  const endsAt = new Date(2000 + Number(year), Number(month), 1).getTime()
  if (!/^\d{3,4}$/.test(cardCode)) throw new Refusal('The card code is invalid.')
  const holder = { nameOnCard, address, city, state, zip, country }
  if (Object.values(holder).includes('')) throw new Refusal('The billing address is incomplete.')
  return {
    ...holder,
    lastFour: cardNumber.slice(-4),
    endsAt,
    paymentProfileId: stored?.paymentProfileId ?? String(nextId()),
  }
}

function storedCard(client: Client, { clientProfileId, paymentProfileId }: Values<typeof idFields>) {
  const { card } = billingOf(client)
  if (clientProfileId !== client.id || paymentProfileId !== card?.paymentProfileId)
    throw new Refusal('This payment profile was not found.')
  return card
}

/** Returns the account's card, or throws a `Refusal` if it can't be charged. */
export function chargeableCard(client: Client) {
  const { card } = billingOf(client)
  if (!card) throw new Refusal('There is no payment profile on file.')
  if (card.endsAt <= Date.now()) throw new Refusal('The credit card has expired.')
  if (card.lastFour === declined) throw new Refusal('Your card was declined.')
  return card
}

function profileRecord(client: Client, card: Card) {
  const { nameOnCard, lastFour: _lastFour, endsAt: _endsAt, ...rest } = card
  const names = nameOnCard.split(' ')
  return {
    cardNumber: masked(card),
    firstName: names.slice(0, -1).join(' '),
    lastName: names.at(-1),
    clientProfileId: Number(client.id),
    ...rest,
  }
}

export const cardEndpoints = [
  endpoint('GET mossgate/getPaymentProfiles.json', {
    query: { tokenId },
    answer({ clients }) {
      const client = accountOf(clients)
      const { card } = billingOf(client)
      return { paymentProfiles: card ? [profileRecord(client, card)] : [] }
    },
  }),

  endpoint('POST mossgate/createPaymentProfile.json', {
    query: cardFields,
    answer({ query, clients }) {
      const billing = billingOf(accountOf(clients))
      if (billing.card) throw new Refusal('This account has a payment profile already.')
      billing.card = cardFrom(query)
      return { message: 'Payment profile created successfully.' }
    },
  }),

  endpoint('GET mossgate/updatePaymentProfile.json', {
    query: { ...cardFields, ...idFields },
    answer({ query, clients }) {
      const client = accountOf(clients)
      billingOf(client).card = cardFrom(query, storedCard(client, query))
      return { message: 'Payment profile updated successfully.' }
    },
  }),

  endpoint('GET mossgate/deletePaymentProfile.json', {
    query: { tokenId, ...idFields },
    answer({ query, clients }) {
      const client = accountOf(clients)
      storedCard(client, query)
      billingOf(client).card = undefined
      return { message: 'Payment profile deleted successfully.' }
    },
  }),

  endpoint('POST mossgate/chargeTestAmount.json', {
    query: { tokenId },
    answer({ clients }) {
      chargeableCard(accountOf(clients))
      return { message: 'The card has been validated.' }
    },
  }),

  endpoint('GET mossgate/getPaymentProfileExpiry.json', {
    query: { tokenId },
    answer({ clients }) {
      const { card } = billingOf(accountOf(clients))
      const daysLeft = card ? (card.endsAt - Date.now()) / dayMs : Infinity
      if (daysLeft <= 0) return { data: { cardExpiry: 'true' } }
      // Round down: if the clocks go back before the card expires, there is an hour more than whole days.
      return { data: { cardExpiry: Math.floor(daysLeft) <= warnsWithinDays ? Math.ceil(daysLeft) : 'false' } }
    },
  }),
]
