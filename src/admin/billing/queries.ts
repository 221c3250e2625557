import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import {
  getAllActiveCredits,
  getCurrentPaymentDueForClient,
  getNextBillingDate,
  getPaymentProfile,
} from '@/services/payments'

export const useCards = () =>
  useQuery({ queryKey: [...keys.billing, 'cards'], queryFn: () => dataOf(getPaymentProfile()) })

/** Not cached after the screen closes, because users pay the amount that is shown. */
export const useDue = () =>
  useQuery({
    queryKey: [...keys.billing, 'due'],
    queryFn: async () => Number((await dataOf(getCurrentPaymentDueForClient())).totalChargeAmount) || 0,
    gcTime: 0,
  })

export const useActiveCredits = () =>
  useQuery({ queryKey: [...keys.billing, 'credits'], queryFn: () => dataOf(getAllActiveCredits()) })

export const useNextBill = () =>
  useQuery({ queryKey: [...keys.billing, 'nextBill'], queryFn: () => dataOf(getNextBillingDate()) })

export const cardsChanged = () => changed([...keys.billing, 'cards'])

export const billingChanged = () => changed(keys.billing)
