/** All data of the service. It is kept in memory only, so each start begins with the sample data. */
export const state = {
  users: new Map<string, User>(),
  clients: new Map<string, Client>(),
  lastId: 700_000,
}

/** Ids ascend, so the newest message has the highest one. */
export const nextId = () => ++state.lastId

export interface User {
  username: string
  password: string
  userId: number
  firstName: string
  lastName: string
  email: string
  phone: string
  role: Role
  /** The accounts that the user may work on. Only support users have more than one. */
  clientIds: string[]
  isSupport: boolean
  signature: string
  /** Whether the signature is added to the user's messages */
  hasSignatureOn: boolean
  passwordExpired: boolean
  asksForCode: boolean
  /** Devices on which the user has entered a one-time code, and need not do so again */
  trustedDevices: Set<string>
  pushDevices: Set<string>
  notificationSound: string
  filter?: SavedFilter
}

export interface Role {
  roleId: string
  roleName: string
  /** The main tabs and the management menu's entries that users with this role see */
  tabs: string[]
  menu: string[]
}

/** A user's last filter of the conversation list. A missing field allows every value. */
export interface SavedFilter {
  offices?: string[]
  campaigns?: string[]
  directions?: string[]
  statuses?: string[]
  fromDate?: string
  toDate?: string
  rememberDirection: boolean
}

/** A business that texts its customers with Quillory. */
export interface Client {
  id: string
  company: string
  owner: string
  status: 'ACTIVE' | 'LIMITED' | 'PAUSED' | 'TRIAL'
  outstandingBalance: number
  isBrandFiled: boolean
  /** What the business calls an office, such as "Salon" */
  officeWord?: string
  /** The tabs and menu entries that the account's plan doesn't include */
  lacks?: string[]
  /** Text blasts are paid with credits, not dollars. */
  paysWithCredits?: boolean
  hidesContactLists?: boolean
  offices: Office[]
  tags: Tag[]
  customers: Map<string, Customer>
  /** False for an account that `/dev/reset` has made large: its lists are sent whole. */
  answersInPages: boolean
}

export interface Office {
  id: number
  name: string
  phone: string
  /** Customers' messages are forwarded to the manager's own phone. */
  forwardsTexts?: boolean
}

export interface Tag {
  id: number
  name: string
  color: string
}

/** A customer and their conversation. The conversation list leaves out customers without messages. */
export interface Customer {
  phone: string
  name: string
  tags: Tag[]
  lists: NumberLists
  messages: Message[]
  /** How many of the newest messages are unread */
  unread: number
  /** The members' phone numbers, if this is a group. Its own `phone` is a made-up id then. */
  members?: string[]
}

/**
 * The ids of a phone number's entries on the lists of special numbers, null where it isn't listed: "Do Not Text" (DNT),
 * the same for some days only (pause), wrong numbers, and blocked numbers (DNR), whose messages are dropped.
 */
export interface NumberLists {
  systemDNT: number | null
  systemPause: number | null
  systemWrongNumber: number | null
  systemDNR: number | null
}

/** From the customer, to the customer, or to the customer from the manager's own phone */
export type Direction = 'INCM' | 'OUTG' | 'INCMMGR'

export interface Message {
  id: number
  direction: Direction
  text: string
  at: number
  status: DeliveryStatus
  username: string
  officeId: number
  campaignId: number
  /** The paths of the attached files, relative to the service's address */
  files: string[]
  /** Attached files from the media library. They come before `files`. */
  media?: { id: number; path: string }[]
  cannedMsgId?: number
}

/** A scheduled message is pending until its time comes, and delivered from then on. */
export const statusOf = ({ status, at }: Message): DeliveryStatus =>
  status === 'PEND' && at <= Date.now() ? 'DLVD' : status

export const isPending = (message: Message) => statusOf(message) === 'PEND'

export const deliveryStatuses = {
  RCVD: 'Received',
  QUED: 'Queued',
  SENT: 'Sent',
  DLVD: 'Delivered',
  FAIL: 'Not delivered',
  PEND: 'Pending',
}
export type DeliveryStatus = keyof typeof deliveryStatuses

export const campaigns = [
  { id: 1, description: 'Conversations' },
  { id: 2, description: 'Appointment Reminder' },
  { id: 3, description: 'Birthday Greeting' },
  { id: 4, description: 'Missing Documents' },
  { id: 6, description: 'Text Blast' },
]

/** Formats a ten-digit number as "(555) 010-2213", the form in which all numbers are stored and shown. */
export function phoneText(number: string) {
  const [, area, exchange, line] = /^1?(\d{3})(\d{3})(\d{4})$/.exec(number.replace(/[\s().+-]/g, '')) ?? []
  return line ? `(${area}) ${exchange}-${line}` : number.trim()
}

export function customerOf(client: Client, number: string): Customer {
  const phone = phoneText(number)
  const known = client.customers.get(phone)
  if (known) return known
  const lists = { systemDNT: null, systemPause: null, systemWrongNumber: null, systemDNR: null }
  const customer: Customer = { phone, name: '', tags: [], lists, messages: [], unread: 0 }
  client.customers.set(phone, customer)
  return customer
}

/** Finds the account for a request that doesn't name one: the account with the newest message to or from the number. */
export const clientTextingWith = (clients: Client[], number: string) => {
  const newest = (client: Client) => client.customers.get(phoneText(number))?.messages.at(-1)?.id ?? 0
  return clients.reduce((one, other) => (newest(other) > newest(one) ? other : one))
}

export const unreadCount = (clients: Client[]) =>
  clients.reduce((sum, client) => [...client.customers.values()].reduce((all, { unread }) => all + unread, sum), 0)

/** Some requests can't name an account. They apply to the first account that the session works on. */
export const accountOf = (clients: Client[]) => clients.reduce((first) => first)
