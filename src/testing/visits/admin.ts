import type { Visits } from '.'

export const adminVisits = {
  Dashboard: { shows: 'Daily Activity for All Office(s)' },
  PaymentInfo: { shows: 'Card Expiry Date' },
  BillingHistory: { shows: /Subscription, / },
  CreditUsage: { params: () => ({ type: 'CREDIT_USAGE' }), shows: 'Nothing was bought or spent' },
  SelectClients: { shows: 'Submit' },
  Users: { shows: 'Sam Idris' },
  AddUser: { params: () => ({ forLogin: true }), shows: 'Provider' },
  Offices: { shows: /010-7211/ },
  AddOffice: {
    params: () => ({ forWhat: 'VIEW', data: { officeId: 11, customerTags: [{ tag: 'Balance due' }] } }),
    shows: 'Office Name',
  },
  CellSetting: { shows: 'Old Town' },
  Data: { shows: 'Tax Returns' },
  DataHelp: { params: () => ({ data: '<p>Help</p>' }), shows: { label: 'Help' } },
  DataTable: { params: () => ({ data: { fileTypeId: 1, countRecords: '24' } }), shows: 'Filing Status' },
  DataEdit: {
    params: () => ({
      forWhat: 'EDIT',
      parentData: { fileTypeId: 1 },
      data: ['Id', 'Preparer', 'Source'].map((name) => ({ fieldName: name, displayName: name, value: null })),
    }),
    shows: 'Preparer',
  },
} satisfies Visits
