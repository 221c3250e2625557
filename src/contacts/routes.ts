import type { Loaders } from '@/app/navigation/routes'
import type { NumberEntry } from '@/services/numberLists'
import type { ContactRecord, Conversation, ConversationId, CustomerTag } from '@/services/records'

/** The record with which a contact's card is opened: a row of the contact list, a conversation, or a group member */
export type OpenedRecord = ContactRecord & ConversationId & Pick<Conversation, 'customerFullName'>

export type NumberFormParams =
  | { forWhat?: 'ADD_CONTACT'; clientId?: string }
  | { forWhat: 'EDIT_CONTACT'; data: NumberEntry }

export type NumberKind = 'DNT_CONTACT' | 'WRONG_CONTACT' | 'BLOCK_CONTACT' | 'RESTRICT_CONTACT'

declare module '@/app/navigation/routes' {
  interface Routes {
    Contacts: { forWhat: 'TAG_SEARCH'; data: CustomerTag } | undefined
    UserInfo: { user: OpenedRecord }
    GroupInfo: { user: ConversationId & Partial<Conversation> }
    UserEdit: { forWhat: 'NEW_CONTACT' | 'EDIT_CONTACT'; user: ContactRecord; clientId?: string }
    ImportContacts: undefined
    DNTContacts: undefined
    WrongContacts: undefined
    BlockedContacts: undefined
    RestrictedContacts: undefined
    AddDNTContacts: NumberFormParams | undefined
    AddWrongContacts: NumberFormParams | undefined
    AddBlockContacts: NumberFormParams | undefined
    AddRestrictContacts: NumberFormParams | undefined
    ContactDetail: { forWhat: NumberKind; item: NumberEntry }
  }
}

const numberList = (kind: NumberKind) => async () => (await import('./numbers/NumberList')).numberListOf(kind)
const numberForm = (kind: NumberKind) => async () => (await import('./numbers/NumberForm')).numberFormOf(kind)

export const contactScreens = {
  Contacts: async () => (await import('./list/Contacts')).Contacts,
  UserInfo: async () => (await import('./card/UserInfo')).UserInfo,
  GroupInfo: async () => (await import('./card/GroupInfo')).GroupInfo,
  UserEdit: async () => (await import('./card/UserEdit')).UserEdit,
  ImportContacts: async () => (await import('./import/ImportContacts')).ImportContacts,
  DNTContacts: numberList('DNT_CONTACT'),
  WrongContacts: numberList('WRONG_CONTACT'),
  BlockedContacts: numberList('BLOCK_CONTACT'),
  RestrictedContacts: numberList('RESTRICT_CONTACT'),
  AddDNTContacts: numberForm('DNT_CONTACT'),
  AddWrongContacts: numberForm('WRONG_CONTACT'),
  AddBlockContacts: numberForm('BLOCK_CONTACT'),
  AddRestrictContacts: numberForm('RESTRICT_CONTACT'),
  ContactDetail: async () => (await import('./numbers/NumberDetail')).NumberDetail,
} satisfies Loaders
