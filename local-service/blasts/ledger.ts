import { perClient } from '../core/perClient'
import type { Client } from '../core/state'
import { dayMs } from '../core/time'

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
export const ledgerOf = perClient((): LedgerEntry[] => [])

export const balanceOf = (client: Client, purse: Purse) =>
  ledgerOf(client).findLast((entry) => entry.purse === purse)?.balance ?? 0

export function book(client: Client, { at = Date.now(), ...booking }: Booking) {
  const balance = toCents(balanceOf(client, booking.purse) + booking.amount)
  ledgerOf(client).push({ ...booking, at, balance })
}
