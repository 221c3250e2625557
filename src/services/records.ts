/** The records that the server sends and more than one screen reads. Fields that no screen reads are left out. */

/**
 * A record as the server may send it: any member can be absent or null, and both mean the same. A default in a
 * destructuring doesn't catch null; `??` does. Records that go back to the server keep their nulls.
 */
export type Sparse<T> = { [Member in keyof T]?: T[Member] | null }

/** A number in one reply, its digits in the next: compare by `isSameId`. */
export type Id = string | number

/** `true`, "true" or 1: read by `isOn`. */
export type Flag = boolean | string | number

export type SupportClient = { clientId: Id } & Sparse<{ clientName: string; clientCompany: string }>

export type MenuEntry = Sparse<{ name: string; subMenus: Sparse<{ name: string }>[] }>

/** The signed-in user. `tokenId` is the current access token. */
export type SessionUser = { tokenId: string } & Sparse<{
  userDetail: { userId: Id } & Sparse<{
    firstName: string
    lastName: string
    clientId: Id
    customSignature: string
    customSignatureStatus: boolean
  }>
  clientStatus: 'ACTIVE' | 'LIMITED' | 'PAUSED' | (string & {})
  outstandingBalance: number | string
  isBrandVerified: Flag
  userList: SupportClient[]
  tabList: Sparse<{ name: string }>[]
  menuList: MenuEntry[]
  isPartner: Flag
  role: Sparse<{ roleId: Id; roleName: string }>
  terminology: Sparse<{ office: string; metrics: Sparse<{ metricCode: string; metricDisplayName: string }>[] }>
  groupTextLimit: number | string
  mmsInGroupText: Flag
  hideFunds: Flag
  hideContactLists: Flag
}>

/** What the token endpoint answers. */
export type TokenData = { access_token: string; refresh_token: string }

/** What the device check answers: an expired password, or where a code may be sent. */
export type MfaData = Sparse<{ passwordExpired: Flag; emailId: string; phone: string }>

export type FundDetail = Sparse<{ amount: number; availableCredit: number; mmsRateForCredit: number }>

export type ContactTag = { tagId: Id } & Sparse<{ tagName: string; colorCode: string }>

export type CustomerTag = { id: Id } & Sparse<{
  tagName: string
  displayName: string
  colorCode: string
  totalContactCount: number
  uniqueContactCount: number
  published: boolean
  createdBy: string
  /** A customer who texts one of these gets the tag. */
  signUpKeyword: string
  shortCodeKeyword: string
  /** What a customer is sent on getting the tag: from which office, the text, and the ids of its library files */
  sendFrom: Id
  confirmationText: string
  confirmationMessageMediaId: string
  clientId: Id
  clientName: string
}>

export type Office = { officeId: Id } & Sparse<{
  officeName: string
  name: string
  officePhoneNumber: string
  clientId: Id
}>

export type Direction = 'INCM' | 'OUTG' | 'INCMMGR'

/** Ids of the number's entries on the account's lists; nothing when it is on none. */
export type NumberState = Sparse<{ systemDNT: Id; systemPause: Id; systemWrongNumber: Id; systemDNR: Id }>

/** A customer's number means one conversation for each client account that it texts. */
export type ConversationId = { customerPhoneNumber: string; clientId?: Id | null }

/** One row of the conversation list: the newest message of a customer, and who they are. */
export type Conversation = ConversationId &
  NumberState & { messageId: Id } & Sparse<{
    messageDirection: Direction
    messageText: string
    sentReceiveDatetime: string
    customerFullName: string
    officeId: Id
    messageStatusText: string
    unreadMessage: boolean | number
    tags: ContactTag[]
  }>

/** One message of a conversation. */
export type ConversationMessage = { messageId: Id } & Sparse<{
  messageDirection: Direction
  messageText: string
  sentReceiveDatetime: string
  messageStatusText: string
  username: string
  attachmentUrls: string[]
  attachmentIds: string
  mediaFileIds: string
  cannedMsgId: Id
  officeId: Id
  clientId: Id
  customerPhoneNumber: string
  customerFullName: string
}>

/** The conversation filter as the server keeps it for the user. Its lists are ids joined by commas. */
export type DialogFilterSettings = Sparse<{
  dialogFilterSettingsId: Id
  offices: string
  campaigns: string
  messageDirection: string
  deliveryStatus: string
  fromDate: string
  toDate: string
  rememberDirection: boolean
}>

/** What the conversation filter can be narrowed to. */
export type DialogFilterFieldValues = Sparse<{
  offices: { officeId: Id; officeName?: string | null }[]
  campaigns: { id: Id; description?: string | null }[]
  directions: { code: string; desc?: string | null }[]
  deliveryStatuses: { statusCode: string; statusDesc?: string | null }[]
}>

/** A customer as the contact search and the contact lists give them */
export type ContactRecord = Sparse<{
  id: Id
  firstName: string
  lastName: string
  mobile: string
  homePhone: string
  workPhone: string
  altPhone: string
  email: string
  notes: string
  customFields: CustomValues
  tags: ContactTag[]
  officeId: Id
  clientId: Id
  clientName: string
}>

/** A contact's values by the names of the account's custom fields */
export type CustomValues = Record<string, string | null | undefined>
