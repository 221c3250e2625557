import type { Visits } from '.'

export const contentVisits = {
  CustomFields: { shows: 'Filing status' },
  AddCustomField: { params: () => ({ forWhat: 'EDIT', data: { name: 'Birthday', type: 'DATE' } }), shows: 'Date' },
  ShortcodeKeywords: { shows: 'TAXTIME' },
  AddShortcode: { params: () => ({ forWhat: 'VIEW', data: { id: 1, tagDetails: { id: 4 } } }), shows: 'Monthly books' },
  CompanyProfile: { shows: 'Account Holder Name' },
} satisfies Visits
