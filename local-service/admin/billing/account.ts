import { localDay } from '../../conversations/records'
import { perClient } from '../../core/perClient'
import type { Client } from '../../core/state'
import { expiringId, soloId } from '../../session/sample'
import { addressOf } from '../offices'

export interface Card {
  /** The last four digits of the card number. The others are not stored. */
  lastFour: string
  /** When the card expires: the start of the month after the one on the card */
  endsAt: number
  nameOnCard: string
  address: string
  city: string
  state: string
  zip: string
  country: string
  paymentProfileId: string
}

export interface Transaction {
  date: string
  amount: number
  status: 'PAID' | 'OUT_STANDING'
  description: string
}

const monthlyFee = 149

/** The start of the month that is `months` after this one. */
export function monthStart(months: number) {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth() + months, 1).getTime()
}

export const monthName = (time: number) =>
  new Date(time).toLocaleDateString('en-US', { month: 'long', year: 'numeric' })

function sample(client: Client): { card?: Card; due: number; transactions: Transaction[] } {
  const [office] = client.offices
  if (client.id === soloId || !office) return { due: 0, transactions: [] }
  const isExpiring = client.id === expiringId
  const due = isExpiring ? monthlyFee : client.outstandingBalance
  return {
    due,
    card: {
      lastFour: '4242',
      endsAt: monthStart(isExpiring ? 1 : 26),
      nameOnCard: client.owner,
      ...addressOf(office),
      country: 'USA',
      paymentProfileId: `${client.id}01`,
    },
    transactions: [-5, -4, -3, -2, -1, 0].map((months) => {
      const isOpen = months === 0 && due > 0
      return {
        date: localDay(monthStart(months)),
        amount: isOpen ? due : monthlyFee,
        status: isOpen ? 'OUT_STANDING' : 'PAID',
        description: `Subscription, ${monthName(monthStart(months))}`,
      }
    }),
  }
}

/** An account's card, what it owes, and its transactions, oldest first. */
export const billingOf = perClient(sample)
