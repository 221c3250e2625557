import { customerOf, nextId, state, type Client, type User } from './state'

export function fillWithSample({ conversations = 0, messages = 0 } = {}) {
  state.clients.clear()
  state.users.clear()
  const client: Client = {
    id: '48213',
    company: 'Harbor Lane Tax & Books',
    owner: 'Nora Pell',
    status: 'ACTIVE',
    outstandingBalance: 0,
    isBrandFiled: true,
    offices: [
      { id: 11, name: 'Harbor Lane', phone: '(555) 010-0140' },
      { id: 12, name: 'Mill Street', phone: '(555) 010-0150' },
      { id: 13, name: 'Old Town', phone: '(555) 010-0160' },
    ],
    tags: [{ id: 1, name: '1040 2023', color: '#2E86C1' }],
    customers: new Map(),
    answersInPages: !conversations,
  }
  state.clients.set(client.id, client)
  const user: User = {
    username: 'owner',
    password: 'quillory',
    userId: 901,
    firstName: 'Nora',
    lastName: 'Pell',
    email: 'nora@harborlane.example',
    phone: '(555) 010-0142',
    role: { roleId: '101', roleName: 'Owner' },
    clientIds: ['48213'],
    isSupport: false,
    signature: 'Nora Pell, Harbor Lane Tax & Books',
    passwordExpired: false,
    asksForCode: false,
    trustedDevices: new Set(),
    pushDevices: new Set(),
    notificationSound: '',
  }
  state.users.set('owner', user)
  for (let i = conversations || 40; i > 0; i--) {
    const customer = customerOf(client, `(555) 010-${String(2000 + i)}`)
    customer.name = `Customer ${i}`
    customer.tags = client.tags
    const count = i === 1 && messages ? messages : 3
    for (let m = count; m > 0; m--)
      customer.messages.push({
        id: nextId(), direction: m % 2 ? 'INCM' : 'OUTG', text: `Message ${m}`, at: Date.now() - i * 600_000 - m * 60_000,
        status: m % 2 ? 'RCVD' : 'DLVD', username: m % 2 ? '' : 'Nora Pell', officeId: 11, campaignId: 1, files: [],
      })
  }
}
