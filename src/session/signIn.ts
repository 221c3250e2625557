import { money } from '@/app/figures'
import type { SessionUser, SupportClient } from '@/services/records'

/** How the user came to be welcomed, which decides what is still looked at. */
export type Road = 'password' | 'code' | 'clientPick' | 'brandSettled'

/** What follows the server's welcome. */
export type Next =
  | { is: 'enter' }
  | { is: 'pickClient'; clients: SupportClient[] }
  | { is: 'fileBrand' }
  /** An unpaid balance; only a paused account can't put it off. */
  | { is: 'pay'; message: string; canWait: boolean }
  | { is: 'refuse' }

export function nextOf(user: SessionUser, road: Road): Next {
  const { userDetail, userList, clientStatus, isBrandVerified } = user
  const balance = Number(user.outstandingBalance) || 0
  if (userDetail && road === 'clientPick') return { is: 'enter' }
  if (userList?.length) return { is: 'pickClient', clients: userList }
  if (!userDetail) return { is: 'refuse' }

  if (clientStatus === 'PAUSED') return { is: 'pay', message: unpaid(balance), canWait: false }
  if (balance > 0 && (clientStatus === 'ACTIVE' || clientStatus === 'LIMITED')) {
    return { is: 'pay', message: unpaid(balance), canWait: true }
  }
  if (clientStatus !== 'ACTIVE') return { is: 'refuse' }
  return { is: road === 'password' && String(isBrandVerified) === 'false' ? 'fileBrand' : 'enter' }
}

const unpaid = (balance: number) =>
  `You have an unpaid balance of ${money(balance)} in your account. Please update the payment profile on the web using a browser.`
