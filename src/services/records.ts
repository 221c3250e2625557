/** The records that the server sends and more than one screen reads. Fields that no screen reads are left out. */

export type SupportClient = { clientId: string; clientName: string; clientCompany?: string; avatarColor?: string }

export type MenuEntry = { name: string; subMenus?: { name: string }[] }

/** The signed-in user. `tokenId` is the current access token. */
export type SessionUser = {
  tokenId: string
  userDetail?: {
    userId: string | number
    firstName?: string
    lastName?: string
    clientId?: string | number
    customSignature?: string
    customSignatureStatus?: boolean
  }
  clientStatus?: 'ACTIVE' | 'LIMITED' | 'PAUSED' | (string & {})
  outstandingBalance?: number
  isBrandVerified?: string
  userList?: SupportClient[]
  tabList?: { name: string }[]
  menuList?: MenuEntry[]
  isPartner?: boolean
  role?: { roleId: string; roleName: string }
  terminology?: { office?: string; metrics?: { metricCode: string; metricDisplayName: string }[] }
  groupTextLimit?: number | string
  hideFunds?: boolean
  hideContactLists?: boolean
}

/** What the token endpoint answers. */
export type TokenData = { access_token: string; refresh_token: string }

/** What the device check answers: an expired password, or where a code may be sent. */
export type MfaData = { passwordExpired?: boolean | string; emailId?: string; phone?: string }

export type FundDetail = { amount?: number; availableCredit?: number; mmsRateForCredit?: number }

export type ContactTag = { tagId: string | number; tagName: string; colorCode?: string }

export type CustomerTag = {
  id: string | number
  tagName: string
  colorCode?: string
  totalContactCount?: number
  uniqueContactCount?: number
  published?: boolean
  clientId?: string | number
  clientName?: string
}

export type Office = {
  officeId: string | number
  officeName: string
  name?: string
  officePhoneNumber?: string
  clientId?: string | number
}

export type Direction = 'INCM' | 'OUTG' | 'INCMMGR'

/** Ids of the number's entries on the account's lists; nothing when it is on none. */
export type NumberState = {
  systemDNT?: string | number | null
  systemPause?: string | number | null
  systemWrongNumber?: string | number | null
  systemDNR?: string | number | null
}

/** A customer's number means one conversation for each client account that it texts. */
export type ConversationId = { customerPhoneNumber: string; clientId?: string | number }

/** One row of the conversation list: the newest message of a customer, and who they are. */
export type Conversation = ConversationId &
  NumberState & {
    messageId: string | number
    messageDirection?: Direction
    messageText?: string
    sentReceiveDatetime: string
    customerFullName?: string
    officeId?: string | number
    unreadMessage?: boolean | number
    tags?: ContactTag[]
  }

/** One message of a conversation. */
export type ConversationMessage = {
  messageId: string | number
  messageDirection: Direction
  messageText?: string
  sentReceiveDatetime: string
  messageStatusText?: string
  username?: string
  attachmentUrls?: string[]
  attachmentIds?: string
  mediaFileIds?: string
  cannedMsgId?: string | number
  officeId?: string
  customerPhoneNumber?: string
  customerFullName?: string
}

/** The conversation filter as the server keeps it for the user. Its lists are ids joined by commas. */
export type DialogFilterSettings = {
  dialogFilterSettingsId?: string | number
  offices?: string
  campaigns?: string
  messageDirection?: string
  deliveryStatus?: string
  fromDate?: string
  toDate?: string
  rememberDirection?: boolean
}

/** What the conversation filter can be narrowed to. */
export type DialogFilterFieldValues = {
  offices?: { officeId: string | number; officeName: string }[]
  campaigns?: { id: string | number; description: string }[]
  directions?: { code: string; desc: string }[]
  deliveryStatuses?: { statusCode: string; statusDesc: string }[]
}
