import { perClient } from '../core/perClient'
import type { Client } from '../core/state'
import { dayMs } from '../core/time'

/** An account pays for its blasts either in dollars ("funds") or in credits, and has bought both in advance. */
export type Currency = 'funds' | 'credits'

/** A purchase of funds or credits, or a charge for a blast */
export interface LedgerEntry {
  at: number
  currency: Currency
  /** Positive for a purchase, negative for a charge */
  amount: number
  /** The account's balance after this entry */
  balance: number
  username: string
  /** Purchases only: the dollars charged to the card */
  paid?: number
  /** Purchases of credits only: their last day, such as "3/31/2026" */
  expiryDate?: string
  /** Charges only, such as "Text Blast" */
  campaignType?: string
  /** Charges only: the blast's name */
  campaignName?: string
}

type Booking = Omit<LedgerEntry, 'at' | 'balance'> & { at?: number }

export const toCents = (dollars: number) => Math.round(dollars * 100) / 100

/** The date `days` from now in the format of the price list: "3/31/2026" */
export const dayIn = (days: number) => new Date(Date.now() + days * dayMs).toLocaleDateString('en-US')

/** An account's purchases and charges, oldest first */
export const ledgerOf = perClient((): LedgerEntry[] => [])

export const balanceOf = (client: Client, currency: Currency) =>
  ledgerOf(client).findLast((entry) => entry.currency === currency)?.balance ?? 0

export function book(client: Client, { at = Date.now(), ...booking }: Booking) {
  const balance = toCents(balanceOf(client, booking.currency) + booking.amount)
  ledgerOf(client).push({ ...booking, at, balance })
}
