import type { Client, Office, Tag, User } from '../core/state'

const office = (id: number, name: string, phone: string): Office => ({ id, name, phone })
const tag = (id: number, name: string, color: string): Tag => ({ id, name, color })

type Account = Omit<Client, 'customers' | 'answersInPages'>

export const harborLaneId = '48213'

/** A new business: one office, no funds, no blasts and no templates */
export const soloId = '48731'

/** A business whose credit card expires this month, and which has an unpaid bill */
export const expiringId = '48744'

export const accounts: Account[] = [
  {
    id: harborLaneId,
    company: 'Harbor Lane Tax & Books',
    owner: 'Nora Pell',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    offices: [
      office(11, 'Harbor Lane', '(555) 010-0140'),
      office(12, 'Mill Street', '(555) 010-0150'),
      office(13, 'Old Town', '(555) 010-0160'),
    ],
    tags: [
      tag(1, 'Form 1040', '#2E86C1'),
      tag(2, 'Missing documents', '#E67E22'),
      tag(3, 'VIP', '#8E44AD'),
      tag(4, 'Monthly books', '#1E9E6A'),
      tag(5, 'Payroll', '#C0392B'),
      tag(6, 'Extension filed', '#17A589'),
      tag(7, 'New client', '#D4AC0D'),
      tag(8, 'Balance due', '#D9577A'),
    ],
  },
  {
    id: '48377',
    company: 'Juniper Street Dental',
    owner: 'Dr. Amara Voss',
    status: 'PAUSED',
    outstandingBalance: 312.4,
    isBrandFiled: true,
    offices: [office(21, 'Juniper Street', '(555) 010-0210'), office(22, 'Station Square', '(555) 010-0220')],
    tags: [tag(21, 'Check-up due', '#2E86C1'), tag(22, 'Braces', '#8E44AD'), tag(23, 'Anxious patient', '#E67E22')],
  },
  {
    id: '48590',
    company: 'Bright Paws Grooming',
    owner: 'Levi Sandoval',
    status: 'TRIAL',
    outstandingBalance: 0,
    isBrandFiled: true,
    officeWord: 'Salon',
    lacks: ['Data Files', 'Short Code Keywords', 'Telecom (10DLC) Certification'],
    offices: [office(31, 'Bright Paws', '(555) 010-0310')],
    tags: [tag(31, 'Dog', '#1E9E6A'), tag(32, 'Cat', '#C0392B'), tag(33, 'Bites', '#D9577A')],
  },
  {
    id: '48402',
    company: 'Dunmore Upholstery',
    owner: 'Felix Dunmore',
    status: 'LIMITED',
    outstandingBalance: 128.5,
    isBrandFiled: true,
    offices: [office(41, 'Workshop', '(555) 010-0410')],
    tags: [tag(41, 'Quote sent', '#2E86C1'), tag(42, 'Ready for pickup', '#1E9E6A')],
  },
  {
    id: '48655',
    company: 'Wren & Daughters Bakery',
    owner: 'Adele Wren',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: false,
    offices: [office(51, 'Bakery', '(555) 010-0510')],
    tags: [tag(51, 'Wedding', '#D9577A'), tag(52, 'Weekly order', '#1E9E6A')],
  },
  {
    id: '48702',
    company: 'Larkspur Yoga',
    owner: 'Imani Roake',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    paysWithCredits: true,
    offices: [office(61, 'Loft', '(555) 010-0610'), office(62, 'Garden Room', '(555) 010-0620')],
    tags: [tag(61, 'Member', '#8E44AD'), tag(62, 'Trial class', '#D4AC0D')],
  },
  {
    id: '48718',
    company: 'Tolland Cycle Repair',
    owner: 'Gus Tolland',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    hidesContactLists: true,
    offices: [office(71, 'Shop', '(555) 010-0710')],
    tags: [tag(71, 'Service due', '#E67E22'), tag(72, 'E-bike', '#17A589')],
  },
  {
    id: soloId,
    company: 'Marsh Piano Lessons',
    owner: 'Odile Marsh',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    offices: [{ ...office(81, 'Music Room', '(555) 010-0810'), forwardsTexts: true }],
    tags: [tag(81, 'Pupil', '#2E86C1'), tag(82, 'Recital', '#D9577A')],
  },
  {
    id: expiringId,
    company: 'Calloway Framing',
    owner: 'Theo Calloway',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    offices: [office(91, 'Gallery', '(555) 010-0890')],
    tags: [tag(91, 'Frame ordered', '#2E86C1'), tag(92, 'Ready for pickup', '#1E9E6A')],
  },
]

const all = {
  tabs: ['Dashboard', 'Dialog', 'Text Blasts', 'Contacts', 'Appointments', 'Campaigns', 'Data Files'],
  menu: [
    'Telecom (10DLC) Certification',
    'Users',
    'Offices',
    'Media Library',
    'Company Profile',
    'Payment Profile',
    'Custom Fields',
    'Short Code Keywords',
    'Billing',
  ],
}
const some = { tabs: ['Dialog', 'Contacts', 'Appointments'], menu: ['Media Library'] }

export const roles = {
  owner: { roleId: '101', roleName: 'Owner', ...all },
  manager: { roleId: '102', roleName: 'Manager', ...all },
  staff: { roleId: '103', roleName: 'Staff', ...some },
  partner: { roleId: '201', roleName: 'Partner', ...all },
  associate: { roleId: '203', roleName: 'Partner', ...all },
  support: { roleId: '301', roleName: 'Support', ...all },
}

interface Person extends Partial<Pick<User, 'isSupport' | 'passwordExpired' | 'asksForCode'>> {
  name: [first: string, last: string]
  role: keyof typeof roles
  clientIds?: string[]
}

/** The sample users. Each has the password "quillory", and a twin "mfa-…" who must also enter a one-time code. */
const people: Record<string, Person> = {
  owner: { name: ['Nora', 'Pell'], role: 'owner' },
  staff: { name: ['Sam', 'Idris'], role: 'staff' },
  support: {
    name: ['Robin', 'Achter'],
    role: 'support',
    clientIds: [harborLaneId, '48377', '48590'],
    isSupport: true,
  },
  partner: { name: ['Kit', 'Alder'], role: 'partner' },
  mfa: { name: ['Maya', 'Fenn'], role: 'manager', asksForCode: true },
  expired: { name: ['Emil', 'Varga'], role: 'staff', passwordExpired: true },
  limited: { name: ['Felix', 'Dunmore'], role: 'owner', clientIds: ['48402'] },
  paused: { name: ['Amara', 'Voss'], role: 'owner', clientIds: ['48377'] },
  unverified: { name: ['Adele', 'Wren'], role: 'owner', clientIds: ['48655'] },
  credits: { name: ['Imani', 'Roake'], role: 'owner', clientIds: ['48702'] },
  nolists: { name: ['Gus', 'Tolland'], role: 'owner', clientIds: ['48718'] },
  solo: { name: ['Odile', 'Marsh'], role: 'owner', clientIds: [soloId] },
  expiring: { name: ['Theo', 'Calloway'], role: 'owner', clientIds: [expiringId] },
  associate: { name: ['Joss', 'Merrin'], role: 'associate' },
}

export const users = (): User[] =>
  Object.entries(people).flatMap(([username, person], index) => {
    const user = userOf(username, person, 901 + index)
    return user.asksForCode ? [user] : [user, userOf(`mfa-${username}`, { ...person, asksForCode: true }, 951 + index)]
  })

export function userOf(username: string, person: Person, userId: number): User {
  const { name, role, clientIds = [harborLaneId], ...rest } = person
  const [firstName, lastName] = name
  const company = accounts.find(({ id }) => id === clientIds[0])?.company
  return {
    username,
    password: 'quillory',
    userId,
    firstName,
    lastName,
    email: `${firstName}.${lastName}@quillory.example`.toLowerCase(),
    phone: `(555) 010-0${userId}`,
    role: roles[role],
    clientIds,
    isSupport: false,
    signature: role === 'support' ? '' : `${firstName} ${lastName}, ${company}`,
    hasSignatureOn: role !== 'support',
    passwordExpired: false,
    asksForCode: false,
    trustedDevices: new Set(),
    pushDevices: new Set(),
    notificationSound: '',
    ...rest,
  }
}
