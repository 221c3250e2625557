import type { SessionUser } from '@/services/records'
import { nextOf, type CompletedStep } from './signIn'

const user = (change: Partial<SessionUser> = {}): SessionUser => ({
  tokenId: 'token',
  userDetail: { userId: 1 },
  clientStatus: 'ACTIVE',
  outstandingBalance: 0,
  isBrandVerified: 'true',
  ...change,
})
const unfiled = user({ isBrandVerified: 'false' })
const userList = [{ clientId: '48213', clientName: 'Nora Pell' }]

it.each<[string, SessionUser, CompletedStep, string]>([
  ['an account in order', user(), 'password', 'enter'],
  ['an account with credit', user({ outstandingBalance: -5 }), 'password', 'enter'],
  ['a business that isn’t filed', unfiled, 'password', 'fileBrand'],
  ['a business that isn’t filed, after its user has decided', unfiled, 'brandSettled', 'enter'],
  ['a business that isn’t filed, after a code', unfiled, 'code', 'enter'],
  ['several clients', user({ userList }), 'password', 'pickClient'],
  ['several clients and no record yet', { tokenId: 'token', userList }, 'code', 'pickClient'],
  ['a picked client, whatever its state', user({ userList, clientStatus: 'PAUSED' }), 'clientPick', 'enter'],
  ['a closed account', user({ clientStatus: 'CLOSED' }), 'password', 'refuse'],
  ['a limited account that owes nothing', user({ clientStatus: 'LIMITED' }), 'password', 'enter'],
  ['no record at all', { tokenId: 'token' }, 'password', 'refuse'],
])('chooses the next step for %s', (_name, welcomed, completedStep, next) => {
  expect(nextOf(welcomed, completedStep).is).toBe(next)
})

it('shows the unpaid balance, and lets the user skip it unless the account is paused', () => {
  expect(nextOf(user({ clientStatus: 'LIMITED', outstandingBalance: 12.5 }), 'code')).toEqual({
    is: 'pay',
    canWait: true,
    message: expect.stringContaining('unpaid balance of $12.50 in your account'),
  })
  expect(nextOf(user({ clientStatus: 'PAUSED' }), 'password')).toMatchObject({ is: 'pay', canWait: false })
})
