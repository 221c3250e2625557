/** Everything the service knows. It lives in memory: a new start begins with the sample data again. */
export const state = {
  users: new Map<string, User>(),
  clients: new Map<string, Client>(),
  lastId: 700_000,
}

/** Ids ascend with time, so the newest message has the highest one. */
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
  /** The accounts this person may work on; all but support users have exactly one. */
  clientIds: string[]
  isSupport: boolean
  signature: string
  /** The signature is added to their texts. */
  signs: boolean
  passwordExpired: boolean
  asksForCode: boolean
  /** Devices that have proved themselves with a code. */
  trustedDevices: Set<string>
  pushDevices: Set<string>
  notificationSound: string
  filter?: SavedFilter
}

export interface Role {
  roleId: string
  roleName: string
  /** The main tabs and the entries of the management menu that its people see. */
  tabs: string[]
  menu: string[]
}

/** What a user last searched by. A field that is missing allows everything. */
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
  /** Its own word for an office, and the tabs and menu entries that its plan doesn't include. */
  officeWord?: string
  lacks?: string[]
  /** Its blasts cost credits, not dollars. */
  paysWithCredits?: boolean
  hidesContactLists?: boolean
  offices: Office[]
  tags: Tag[]
  customers: Map<string, Customer>
  /** The large account answers with everything at once. */
  answersInPages: boolean
}

export interface Office {
  id: number
  name: string
  phone: string
  /** Its customers' texts go on to the manager's own telephone. */
  forwardsTexts?: boolean
}

export interface Tag {
  id: number
  name: string
  color: string
}

/** A customer and what was texted with them. Without messages they have no row in the conversation list. */
export interface Customer {
  phone: string
  name: string
  tags: Tag[]
  lists: NumberLists
  messages: Message[]
  /** How many of the newest messages nobody has read yet. */
  unread: number
  /** Only groups have them: the numbers behind their made-up one. */
  members?: string[]
}

/** The number's entries on the lists of numbers that get or send no texts, by their names on the wire. */
export interface NumberLists {
  systemDNT: number | null
  systemPause: number | null
  systemWrongNumber: number | null
  systemDNR: number | null
}

/** From the customer, to the customer, or to the customer from the manager's own telephone. */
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
  /** Paths below the service's address, of the files that came with the text. */
  files: string[]
  /** Files of the media library, which stand before those. */
  media?: { id: number; path: string }[]
  cannedMsgId?: number
}

/** A scheduled text waits until it is due, and is delivered then. */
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

/** Ten digits become "(555) 010-2213", the one form in which numbers are kept and shown. */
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

/** For calls that name no account: the one that texted with the number last. */
export const clientTextingWith = (clients: Client[], number: string) => {
  const newest = (client: Client) => client.customers.get(phoneText(number))?.messages.at(-1)?.id ?? 0
  return clients.reduce((one, other) => (newest(other) > newest(one) ? other : one))
}

export const unreadCount = (clients: Client[]) =>
  clients.reduce((sum, client) => [...client.customers.values()].reduce((all, { unread }) => all + unread, sum), 0)

/** For calls that can name no account: the first that the session works on. */
export const accountOf = (clients: Client[]) => clients.reduce((first) => first)
