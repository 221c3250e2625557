import { nextDate } from '@/app/dateUtils'
import type { CreditRateTable } from '@/services/funds'

/** In dollars */
export const MIN_PURCHASE_AMOUNT = 50

/** What was typed is sent as it stands, so it must be a number to its end. */
export const canAddFunds = (typed: string) => /^\d+(\.\d\d?)?$/.test(typed) && Number(typed) >= MIN_PURCHASE_AMOUNT

/** Rounds away what binary fractions add: 50 / 0.05 is 1000, and 1.005 dollars are 100.5 cents. */
const exactly = (value: number) => Number(value.toFixed(6))

/** What so many credits cost, and whether they can be bought. */
export function priceCredits(typed: string, { creditRateDetails, expirationDays }: CreditRateTable, now = new Date()) {
  const tiers = creditRateDetails ?? []
  const count = /^\d+$/.test(typed) ? Number(typed) : 0
  const tier = tiers.findLast(({ credits }) => Number.parseInt(String(credits)) <= count) ?? tiers[0]
  const rate = Number(tier?.amount) || 0
  const firstRate = Number(tiers[0]?.amount)
  const minimum = firstRate > 0 ? Math.floor(exactly(MIN_PURCHASE_AMOUNT / firstRate)) : undefined
  const expiryDate = nextDate(now, Number.parseInt(String(expirationDays)) || 0, 'M/D/YYYY')
  return {
    rate,
    minimum: minimum ?? 0,
    canPay: minimum !== undefined && count > 0 && count >= minimum,
    /** With several tiers each tells its own day. */
    expiresOn: tiers.length > 1 ? (typed && tier?.expiryDate) || '' : expiryDate,
    request: { credits: typed, amount: String(Math.round(exactly(rate * count * 100)) / 100), expiryDate },
  }
}
