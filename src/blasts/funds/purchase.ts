import { nextDate } from '@/app/dateUtils'
import type { CreditRateTable } from '@/services/funds'

/** In dollars */
export const MIN_PURCHASE_AMOUNT = 50

/** The text is sent to the server exactly as typed, so all of it must be a valid amount. */
export const canAddFunds = (typed: string) => /^\d+(\.\d\d?)?$/.test(typed) && Number(typed) >= MIN_PURCHASE_AMOUNT

/** Removes floating-point errors: in JavaScript, 1.005 * 100 is 100.49999999999999. */
const withoutFloatError = (value: number) => Number(value.toFixed(6))

/** Calculates what the typed number of credits costs, and whether the user can buy that many. */
export function priceCredits(typed: string, { creditRateDetails, expirationDays }: CreditRateTable, now = new Date()) {
  const tiers = creditRateDetails ?? []
  const count = /^\d+$/.test(typed) ? Number(typed) : 0
  const tier = tiers.findLast(({ credits }) => Number.parseInt(String(credits)) <= count) ?? tiers[0]
  const rate = Number(tier?.amount) || 0
  const firstRate = Number(tiers[0]?.amount)
  const minimum = firstRate > 0 ? Math.floor(withoutFloatError(MIN_PURCHASE_AMOUNT / firstRate)) : undefined
  const expiryDate = nextDate(now, Number.parseInt(String(expirationDays)) || 0, 'M/D/YYYY')
  return {
    rate,
    minimum: minimum ?? 0,
    canPay: minimum !== undefined && count > 0 && count >= minimum,
    /** With several price tiers, each has its own expiration date. */
    expiresOn: tiers.length > 1 ? (typed && tier?.expiryDate) || '' : expiryDate,
    request: { credits: typed, amount: String(Math.round(withoutFloatError(rate * count * 100)) / 100), expiryDate },
  }
}
