import type { Visits } from '.'

const ines = { customerPhoneNumber: '(555) 010-2213' }

export const contactVisits = {
  Contacts: { shows: 'Alasdair Finch' },
  UserInfo: { params: () => ({ user: ines }), shows: 'Contact Information' },
  GroupInfo: { params: () => ({ user: { customerPhoneNumber: 'grp4100' } }), shows: /^\d+ Contacts$/ },
  UserEdit: { params: () => ({ forWhat: 'NEW_CONTACT', user: {} }), shows: 'Filing status' },
  ImportContacts: { shows: 'Amara Lindgren' },
  DNTContacts: { shows: '(555) 010-6120' },
  WrongContacts: { shows: 'Ezra Whitcombe' },
  BlockedContacts: { shows: '(555) 010-8530' },
  RestrictedContacts: { shows: '(555) 010-0911' },
  AddDNTContacts: { shows: 'Phone Number' },
  AddWrongContacts: { shows: 'Customer Name' },
  AddBlockContacts: { params: () => ({ forWhat: 'EDIT_CONTACT', data: { id: 1, reason: null } }), shows: 'Update' },
  AddRestrictContacts: { shows: 'Reason' },
  ContactDetail: { params: () => ({ forWhat: 'DNT_CONTACT', item: { dntId: 1 } }), shows: 'Expires' },
} satisfies Visits
