import type { Conversation, ConversationMessage } from '@/services/records'
import { conversationChanged, pushNewMessage, messageSent } from './chats'
import {
  CONVERSATION_LIST,
  conversationReducer,
  conversationRemoved,
  conversationsCaughtUp,
  messagesRead,
  moreConversationsLoaded,
} from './conversation'

const at = (id: number) => new Date(Date.UTC(2026, 2, 7, 9, id)).toISOString()

/** Message ids grow with time, as the server's do. */
const row = (customerPhoneNumber: string, messageId: number, clientId = '1'): Conversation => ({
  customerPhoneNumber,
  clientId,
  messageId,
  sentReceiveDatetime: at(messageId),
  messageText: `Text ${messageId}`,
  unreadMessage: true,
})
const message = (messageId: number): ConversationMessage => ({
  messageId,
  messageDirection: 'INCM',
  sentReceiveDatetime: at(messageId),
})

const after = (...actions: Parameters<typeof conversationReducer>[1][]) =>
  actions.reduce(conversationReducer, conversationReducer(undefined, { type: '' }))
const rowsOf = ({ conversation }: ReturnType<typeof after>) =>
  conversation.map(({ customerPhoneNumber, clientId, messageId }) => `${customerPhoneNumber}@${clientId} ${messageId}`)

const ann = row('ann', 9)
const bob = row('bob', 8)
/** The same customer, who also texts another client account */
const bobElsewhere = row('bob', 7, '2')
/** A number that the user has typed, which has no row yet */
const eve = { customerPhoneNumber: '15550100005' }
const list = CONVERSATION_LIST([ann, bob, bobElsewhere])

it('a row keeps its office if the reply to a sent text has none', () => {
  const { conversation } = after(
    CONVERSATION_LIST([{ ...ann, officeId: 12 }]),
    messageSent({ chat: ann, message: message(11) }),
  )
  expect(conversation).toMatchObject([{ messageId: 11, officeId: 12 }])
})

describe('a customer has one row for each client', () => {
  it.each([
    [
      'a new text moves the right one to the top',
      [pushNewMessage(row('bob', 10, '2'))],
      ['bob@2 10', 'ann@1 9', 'bob@1 8'],
    ],
    ['an unknown customer gets one', [pushNewMessage(row('eve', 10))], ['eve@1 10', 'ann@1 9', 'bob@1 8', 'bob@2 7']],
    [
      'an answer moves the row too',
      [messageSent({ chat: bob, message: message(11) })],
      ['bob@1 11', 'ann@1 9', 'bob@2 7'],
    ],
    ['deleting a conversation removes only its own row', [conversationRemoved(bob)], ['ann@1 9', 'bob@2 7']],
    [
      'a page that arrives after a new text adds no customer twice',
      [pushNewMessage(row('eve', 10)), moreConversationsLoaded([row('eve', 5), row('dan', 4)])],
      ['eve@1 10', 'ann@1 9', 'bob@1 8', 'bob@2 7', 'dan@1 4'],
    ],
    [
      'rows that were missed go to the top',
      [conversationsCaughtUp([row('bob', 12, '2'), ann])],
      ['bob@2 12', 'ann@1 9', 'bob@1 8'],
    ],
    [
      'a reply without a client adds no second row',
      [messageSent({ chat: eve, message: message(10) }), conversationsCaughtUp([row('(555) 010-0005', 10), ann])],
      ['(555) 010-0005@1 10', 'ann@1 9', 'bob@1 8', 'bob@2 7'],
    ],
    [
      'a reply without a client doesn’t take another client’s row',
      [
        messageSent({ chat: eve, message: message(10) }),
        moreConversationsLoaded([row('(555) 010-0005', 6), row('(555) 010-0005', 5, '2')]),
      ],
      ['15550100005@1 10', 'ann@1 9', 'bob@1 8', 'bob@2 7', '(555) 010-0005@2 5'],
    ],
  ])('%s', (_, actions, expected) => {
    expect(rowsOf(after(list, ...actions))).toEqual(expected)
  })

  it('changes only that row, and marks only that row as read', () => {
    const { conversation } = after(
      list,
      conversationChanged({ chat: bobElsewhere, change: { systemDNT: 5 } }),
      messagesRead(['8', '99']),
    )
    expect(conversation.map(({ systemDNT, unreadMessage }) => [systemDNT, unreadMessage])).toEqual([
      [undefined, true],
      [undefined, false],
      [5, true],
    ])
  })
})
