import { money } from '@/app/figures'
import type { SessionUser, SupportClient } from '@/services/records'

/** The step that the user has just completed. It decides which checks follow. */
export type CompletedStep = 'password' | 'code' | 'clientPick' | 'brandSettled'

/** The next step after the server has returned the user's record. */
export type Next =
  | { is: 'enter' }
  | { is: 'pickClient'; clients: SupportClient[] }
  | { is: 'fileBrand' }
  /** The account has an unpaid balance. The user can skip this message unless the account is paused. */
  | { is: 'pay'; message: string; canWait: boolean }
  | { is: 'refuse' }

export function nextOf(user: SessionUser, completedStep: CompletedStep): Next {
  const { userDetail, userList, clientStatus, isBrandVerified } = user
  const balance = Number(user.outstandingBalance) || 0
  if (userDetail && completedStep === 'clientPick') return { is: 'enter' }
  if (userList?.length) return { is: 'pickClient', clients: userList }
  if (!userDetail) return { is: 'refuse' }

  if (clientStatus === 'PAUSED') return { is: 'pay', message: unpaid(balance), canWait: false }
  if (clientStatus !== 'ACTIVE' && clientStatus !== 'LIMITED') return { is: 'refuse' }
  if (balance > 0) return { is: 'pay', message: unpaid(balance), canWait: true }
  return { is: completedStep === 'password' && String(isBrandVerified) === 'false' ? 'fileBrand' : 'enter' }
}

const unpaid = (balance: number) =>
  `You have an unpaid balance of ${money(balance)} in your account. Please update the payment profile on the web using a browser.`
