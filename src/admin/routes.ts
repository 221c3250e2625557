import type { Loaders } from '@/app/navigation/routes'

declare module '@/app/navigation/routes' {
  interface Routes {
    Dashboard: undefined
    PaymentInfo: undefined
    BillingHistory: undefined
    CreditUsage: { type?: 'CREDIT_USAGE' | 'FUND_USAGE' } | undefined
    SelectClients: undefined
  }
}

export const adminScreens = {
  Dashboard: async () => (await import('./dashboard/Dashboard')).Dashboard,
  PaymentInfo: async () => (await import('./billing/PaymentInfo')).PaymentInfo,
  BillingHistory: async () => (await import('./billing/BillingHistory')).BillingHistory,
  CreditUsage: async () => (await import('./reports/CreditUsage')).CreditUsage,
  SelectClients: async () => (await import('./SelectClients')).SelectClients,
} satisfies Loaders
