import { filled, ofClients, tokenId, whole, type Field } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { creditsForMms } from './audience'
import { balanceOf, book, dayIn, toCents } from './ledger'
import { clientFor } from './records'
import { resumeWaiting } from './sending'

export const dollars: Field<number> = {
  is: 'dollars with at most two decimals',
  read: (value) => (/^\d+(\.\d\d?)?$/.test(String(value)) ? Number(value) : undefined),
}

const smallestPurchase = 50
const largestPurchase = 10_000
const expirationDays = 365

const creditRates = [
  { credits: 1000, amount: 0.05 },
  { credits: 5000, amount: 0.04 },
  { credits: 10_000, amount: 0.03 },
]

function checkPayment(amount: number) {
  if (amount < smallestPurchase) throw new Refusal(`The smallest purchase is $${smallestPurchase}.`)
  if (amount > largestPurchase) throw new Refusal('Your card was declined.')
}

export const fundEndpoints = [
  endpoint('GET mossgate/getAvailableFunds.json', {
    query: ofClients,
    answer({ user, clients }) {
      const client = clientFor({ user, clients })
      return {
        amount: balanceOf(client, 'funds'),
        availableCredit: balanceOf(client, 'credits'),
        mmsRateForCredit: creditsForMms,
      }
    },
  }),

  endpoint('POST mossgate/addTextBlastFunds.json', {
    query: { tokenId, amount: dollars },
    answer({ query: { amount }, user, clients }) {
      const client = clientFor({ user, clients })
      checkPayment(amount)
      book(client, { currency: 'funds', amount, paid: amount, username: `${user.firstName} ${user.lastName}` })
      resumeWaiting(client)
      return { message: 'The funds have been added.' }
    },
  }),

  endpoint('GET mossgate/getCreditRatesForClient.json', {
    query: ofClients,
    answer: () => ({
      data: {
        creditRateDetails: creditRates.map(({ credits, amount }) => ({
          credits: String(credits),
          amount,
          expiryDate: dayIn(expirationDays),
        })),
        expirationDays,
      },
    }),
  }),

  endpoint('POST mossgate/purchaseCreditsByClient.json', {
    query: { tokenId, credits: whole, amount: dollars, expiryDate: filled },
    answer({ query: { credits, amount, expiryDate }, user, clients }) {
      const client = clientFor({ user, clients })
      checkPayment(amount)
      const rate = creditRates.findLast((tier) => tier.credits <= credits)?.amount ?? 0
      if (amount !== toCents(rate * credits)) throw new Refusal('The price of these credits has changed.')
      book(client, {
        currency: 'credits',
        amount: credits,
        paid: amount,
        expiryDate,
        username: `${user.firstName} ${user.lastName}`,
      })
      resumeWaiting(client)
      return { message: 'The credits have been added.' }
    },
  }),
]
