import type { EditorParams, Loaders } from '@/app/navigation/routes'
import type { DataFileType } from '@/services/dataFiles'
import type { OfficeDetail } from '@/services/offices'
import type { UserAccount } from '@/services/users'
import type { DataField } from './data/records'

declare module '@/app/navigation/routes' {
  interface Routes {
    Dashboard: undefined
    PaymentInfo: undefined
    BillingHistory: undefined
    CreditUsage: { type?: 'CREDIT_USAGE' | 'FUND_USAGE' } | undefined
    SelectClients: undefined
    Users: undefined
    AddUser: (EditorParams<UserAccount> & { forLogin?: false }) | { forLogin: true }
    Offices: undefined
    AddOffice: { forWhat: 'VIEW' | 'EDIT'; data: OfficeDetail }
    CellSetting: undefined
    Data: undefined
    DataHelp: { data?: string | null }
    DataTable: { data: DataFileType }
    DataEdit: { forWhat: 'VIEW' | 'EDIT'; parentData: DataFileType; data: DataField[] }
  }
}

export const adminScreens = {
  Dashboard: async () => (await import('./dashboard/Dashboard')).Dashboard,
  PaymentInfo: async () => (await import('./billing/PaymentInfo')).PaymentInfo,
  BillingHistory: async () => (await import('./billing/BillingHistory')).BillingHistory,
  CreditUsage: async () => (await import('./reports/CreditUsage')).CreditUsage,
  SelectClients: async () => (await import('./SelectClients')).SelectClients,
  Users: async () => (await import('./users/Users')).Users,
  AddUser: async () => (await import('./users/AddUser')).AddUser,
  Offices: async () => (await import('./offices/Offices')).Offices,
  AddOffice: async () => (await import('./offices/AddOffice')).AddOffice,
  CellSetting: async () => (await import('./offices/CellSetting')).CellSetting,
  Data: async () => (await import('./data/Data')).Data,
  DataHelp: async () => (await import('./data/DataHelp')).DataHelp,
  DataTable: async () => (await import('./data/DataTable')).DataTable,
  DataEdit: async () => (await import('./data/DataEdit')).DataEdit,
} satisfies Loaders
