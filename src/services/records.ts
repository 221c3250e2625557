/** Server records that more than one screen reads. Fields that no screen reads are left out. */

/**
 * A record as the server may send it: any member can be absent or null, with the same meaning. For defaults use `??`,
 * because a default in a destructuring doesn't replace null. Records that are sent back to the server keep their nulls.
 */
export type Sparse<T> = { [Member in keyof T]?: T[Member] | null }

/** The server sends the same id sometimes as a number and sometimes as a string. Compare ids with `isSameId`. */
export type Id = string | number

/** The server sends `true`, "true" or 1 for "on". Read flags with `isOn`. */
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

/** The reply of the token endpoint. */
export type TokenData = { access_token: string; refresh_token: string }

/**
 * The reply of the device check: either the password has expired, or a code must be sent to this email address or
 * phone.
 */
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
  /** A customer who texts one of these keywords gets the tag. */
  signUpKeyword: string
  shortCodeKeyword: string
  /**
   * The text that customers receive when they get the tag: the sending office, the message and the ids of its media
   * files
   */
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

/**
 * The ids of the number's entries on the account's lists (do-not-text, pause, wrong number, blocked). Null if the
 * number isn't on a list.
 */
export type NumberState = Sparse<{ systemDNT: Id; systemPause: Id; systemWrongNumber: Id; systemDNR: Id }>

/** Identifies a conversation. A customer who texts several client accounts has a conversation with each of them. */
export type ConversationId = { customerPhoneNumber: string; clientId?: Id | null }

/** A row of the conversation list: a customer and their newest message. */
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

/** The user's conversation filter, as the server stores it. Lists are ids joined by commas. */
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

/** The options that the conversation filter offers. */
export type DialogFilterFieldValues = Sparse<{
  offices: { officeId: Id; officeName?: string | null }[]
  campaigns: { id: Id; description?: string | null }[]
  directions: { code: string; desc?: string | null }[]
  deliveryStatuses: { statusCode: string; statusDesc?: string | null }[]
}>

/** A customer, in the contact search and in contact lists */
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

/** A contact's custom field values, by field name */
export type CustomValues = Record<string, string | null | undefined>
