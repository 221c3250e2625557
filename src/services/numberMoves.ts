import { conversationChanged, store } from '@/app/store'
import type { Endpoint } from './endpoints'
import type { Fields } from './http'
import type { ConversationId, NumberState } from './records'
import { del, ofClient, post, type Reply, showsReplyMessage, unconfirmedWarning } from './send'

/** The ids of the number's entries on the lists after the move. */
type Entries = {
  dntId?: string | null
  pauseId?: string | null
  wrongNumberId?: string | null
  phoneNumber?: string | null
  data?: { id?: string; dntId?: string }
}

type Move = {
  /** The name of the request field for the phone number */
  phone: string
  change: (entries: Entries) => NumberState
  message?: (reply: Entries & Reply, fields: Fields) => string | null | undefined
  send?: typeof post
  /** Sends no client, because the server finds it by itself */
  withoutClient?: true
}

/** Moves a customer's number from one list to another, and updates its row in the conversation list. */
const move =
  <F extends Fields>(endpoint: Endpoint, { phone, change, message, send = post, withoutClient }: Move) =>
  async (chat: ConversationId, fields: F) => {
    const request = { [phone]: chat.customerPhoneNumber, ...fields, ...(!withoutClient && ofClient(chat)) }
    const result = await send<Entries>(endpoint, request, {
      message: (reply) => (message ?? showsReplyMessage.message)(reply, request),
      onceOnly: unconfirmedWarning('change', 'the conversation'),
    })
    if (result.status) store.dispatch(conversationChanged({ chat, change: change(result.data) }))
    return result
  }

const userMessageOf = (reply: Reply) => reply.userMessage

const doNotTextState = ({ dntId, pauseId }: Entries) => ({ systemDNT: dntId ?? null, systemPause: pauseId ?? null })

/** With `numberOfDays` the number is paused. With '' it is never texted again. */
export const addToDoNotText = move<{ numberOfDays: string }>('addNumberToDNTList', {
  phone: 'adddntnumber',
  change: doNotTextState,
  message: userMessageOf,
})

export const clearToDNT = move<Record<string, never>>('removeNumberFromDNTList', {
  phone: 'removedntnumber',
  change: doNotTextState,
})

export const updatePauseToDNT = move<{ pauseId: string }>('changePauseToDNT', {
  phone: 'phone',
  change: doNotTextState,
  message: userMessageOf,
})

export const addToWrongNumber = move<{ customerName: string }>('addWrongNumber', {
  phone: 'customerNumber',
  change: ({ wrongNumberId }) => ({ systemWrongNumber: wrongNumberId ?? null }),
  withoutClient: true,
})

export const clearToWrongNumber = move<{ customerName: string }>('clearWrongNumber', {
  phone: 'phoneNumber',
  change: () => ({ systemWrongNumber: null }),
})

export const updateWrongToDNT = move<{ name: string; wrongNumberId: string }>('changeWrongNumberToDNT', {
  phone: 'phone',
  change: (entries) => ({ ...doNotTextState(entries), systemWrongNumber: null }),
  message: userMessageOf,
})

/** `dntId` is the id of the entry that is removed: do-not-text or pause. */
export const updateToWrongNumber = move<{ customerName: string; dntId: string }>('changeToWrongNumber', {
  phone: 'phone',
  change: ({ wrongNumberId }) => ({ systemWrongNumber: wrongNumberId ?? null, systemDNT: null, systemPause: null }),
})

export const addToBlockNumber = move<{ name: string; reason: string }>('addDoNotReceiveNumber', {
  phone: 'phone',
  change: ({ data }) => ({ systemDNR: data?.id ?? null, systemDNT: data?.dntId ?? null }),
  message: ({ phoneNumber }, { phone, name }) =>
    `Phone number ${phoneNumber || phone} for customer ${name} successfully added to Block Number List.`,
})

export const clearToBlockNumber = move<{ name: string; doNotReceiveId: string }>('deleteDoNotReceiveNumber', {
  phone: 'phone',
  change: () => ({ systemDNR: null }),
  message: (_reply, { phone, name }) =>
    `Phone number ${phone} for customer ${name} successfully removed from Block Number List.`,
  send: del,
})
