import { perClient } from '../core/perClient'
import type { Client } from '../core/state'
import { dayMs } from '../core/time'
import { soloId } from '../session/sample'

/** An account pays for its blasts in dollars, or in credits that it has bought before. */
export type Purse = 'funds' | 'credits'

/** One purchase or one charge. */
export interface LedgerEntry {
  at: number
  purse: Purse
  /** Dollars or credits: more than 0 for a purchase, less for a charge. */
  amount: number
  /** What the purse held afterwards */
  balance: number
  username: string
  /** Of a purchase: the dollars that the card paid, and for credits their last day ("3/31/2026") */
  paid?: number
  expiryDate?: string
  /** Of a charge: what it was for, such as "Text Blast" and the blast's name */
  campaignType?: string
  campaignName?: string
}

type Booking = Omit<LedgerEntry, 'at' | 'balance'> & { at?: number }

export const toCents = (dollars: number) => Math.round(dollars * 100) / 100

/** The day so many days from now, as the price list writes it: "3/31/2026". */
export const dayIn = (days: number) => new Date(Date.now() + days * dayMs).toLocaleDateString('en-US')

/** All that an account has bought and spent, oldest first. */
export const ledgerOf = perClient((client) => {
  const entries: LedgerEntry[] = []
  if (client.id === soloId) return entries
  const earlier = (days: number, booking: Omit<Booking, 'username'>) =>
    enter(entries, { ...booking, at: Date.now() - days * dayMs, username: client.owner })
  const blast = (campaignName: string) => ({ campaignType: 'Text Blast', campaignName })
  earlier(44, { purse: 'credits', amount: 12_500, paid: 375, expiryDate: dayIn(321) })
  earlier(40, { purse: 'funds', amount: 100, paid: 100 })
  earlier(26, { purse: 'funds', amount: -9.3, ...blast('Season’s opening hours') })
  earlier(19, { purse: 'credits', amount: -200, ...blast('We have moved') })
  earlier(12, { purse: 'funds', amount: 100, paid: 100 })
  earlier(5, { purse: 'funds', amount: -6.2, ...blast('Thank you for a good year') })
  return entries
})

const balanceIn = (entries: LedgerEntry[], purse: Purse) =>
  entries.findLast((entry) => entry.purse === purse)?.balance ?? 0

const enter = (entries: LedgerEntry[], { at = Date.now(), ...booking }: Booking) =>
  entries.push({ ...booking, at, balance: toCents(balanceIn(entries, booking.purse) + booking.amount) })

export const balanceOf = (client: Client, purse: Purse) => balanceIn(ledgerOf(client), purse)

export const book = (client: Client, booking: Booking) => void enter(ledgerOf(client), booking)
