import type { Visits } from '.'

export const contentVisits = {
  CannedMessage: { shows: 'Usage: 41' },
  AddCannedMessage: {
    params: () => ({ forWhat: 'EDIT', data: { cannedMessageId: 401, message: 'Hello', mediaFieldIds: '302' } }),
    shows: '95',
  },
  CustomerTags: { shows: 'Missing documents' },
  AddTag: {
    params: () => ({ forWhat: 'EDIT_TAG', tagData: { id: 3, confirmationText: 'Welcome', sendFrom: 12 } }),
    shows: 'Mill Street',
  },
  MediaLibrary: { shows: 'Where to park' },
  AddMedia: { params: () => ({ forWhat: 'ADD' }), shows: 'Select Media' },
  CustomFields: { shows: 'Filing status' },
  AddCustomField: { params: () => ({ forWhat: 'EDIT', data: { name: 'Birthday', type: 'DATE' } }), shows: 'Date' },
  ShortcodeKeywords: { shows: 'TAXTIME' },
  AddShortcode: { params: () => ({ forWhat: 'VIEW', data: { id: 1, tagDetails: { id: 4 } } }), shows: 'Monthly books' },
  CompanyProfile: { shows: 'Account Holder Name' },
} satisfies Visits
