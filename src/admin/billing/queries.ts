import { useQuery } from '@tanstack/react-query'
import { changed } from '@/app/calls/changed'
import { dataOf } from '@/app/calls/runCall'
import {
  getAllActiveCredits,
  getCurrentPaymentDueForClient,
  getNextBillingDate,
  getPaymentProfile,
} from '@/services/payments'

export const useCards = () => useQuery({ queryKey: ['billing', 'cards'], queryFn: () => dataOf(getPaymentProfile()) })

/** Never remembered from an earlier opening: people pay by it. */
export const useDue = () =>
  useQuery({
    queryKey: ['billing', 'due'],
    queryFn: async () => Number((await dataOf(getCurrentPaymentDueForClient())).totalChargeAmount) || 0,
    gcTime: 0,
  })

export const useActiveCredits = () =>
  useQuery({ queryKey: ['billing', 'credits'], queryFn: () => dataOf(getAllActiveCredits()) })

export const useNextBill = () =>
  useQuery({ queryKey: ['billing', 'nextBill'], queryFn: () => dataOf(getNextBillingDate()) })

export const cardsChanged = () => changed(['billing', 'cards'])

export const billingChanged = () => changed(['billing'])
