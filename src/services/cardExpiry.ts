import type { Sparse } from './records'
import { get } from './send'

/**
 * The days until the card expires, or the string "true" if it has expired. Other values mean that there is nothing to
 * report.
 */
export type CardExpiry = number | string | boolean | null | undefined

/**
 * In a file of its own because the app makes this call at every start, when it doesn't need the other payment calls.
 */
export const getPaymentProfileExpiry = () =>
  get(
    'getPaymentProfileExpiry',
    {},
    {
      data: (reply: Sparse<{ data: { cardExpiry?: CardExpiry } }>) => reply.data?.cardExpiry,
      // The reply is used whatever its status.
      succeeded: () => true,
    },
  )
