import type { Visits } from '.'

export const adminVisits = {
  Dashboard: { shows: 'Daily Activity for All Office(s)' },
  PaymentInfo: { shows: 'Card Expiry Date' },
  BillingHistory: { shows: /Subscription, / },
  CreditUsage: { params: () => ({ type: 'CREDIT_USAGE' }), shows: /We have moved/ },
  SelectClients: { shows: 'Submit' },
} satisfies Visits
