import type { Sparse } from './records'
import { get } from './send'

/** The days that the card has left, or the text "true" once it has run out. Anything else is no news. */
export type CardExpiry = number | string | boolean | null | undefined

/** Apart from the other payment calls, since every start makes this one. */
export const getPaymentProfileExpiry = () =>
  get(
    'getPaymentProfileExpiry',
    {},
    {
      data: (reply: Sparse<{ data: { cardExpiry?: CardExpiry } }>) => reply.data?.cardExpiry,
      // The news counts whatever status it comes with.
      succeeded: () => true,
    },
  )
