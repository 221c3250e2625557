import type { Conversation, ConversationId, ConversationMessage } from '@/services/records'
import {
  chatClosed,
  chatOpened,
  CONVERSATION_HISTORY,
  CONVERSATION_MORE_HISTORY,
  findChat,
  pushNewMessage,
  messageChanged,
  messageRemoved,
  messageSent,
} from './chats'
import { CONVERSATION_LIST, conversationReducer } from './conversation'

const at = (minute: number) => new Date(Date.UTC(2026, 2, 7, 9, minute)).toISOString()

const ann = { customerPhoneNumber: '(555) 010-0001', clientId: '1' }
const bob = { customerPhoneNumber: '(555) 010-0002', clientId: '1' }

/** The message's id is also the minute of its time. */
const text = (messageId: number, more: Partial<ConversationMessage> = {}): ConversationMessage => ({
  messageId,
  messageDirection: 'INCM',
  messageText: `Text ${messageId}`,
  sentReceiveDatetime: at(messageId),
  ...more,
})
const row = (chat: ConversationId, messageId: number): Conversation => ({
  ...text(messageId),
  ...chat,
  unreadMessage: true,
})
const scheduled = text(7, { messageDirection: 'OUTG', messageStatusText: 'Pending', sentReceiveDatetime: at(999) })
const [eight, six, five] = [text(8), text(6), text(5)]

const history = (chat: ConversationId, messages: ConversationMessage[], known: ConversationMessage[] = []) =>
  CONVERSATION_HISTORY({ chat, messages, known })
const arrives = (chat: ConversationId, id: number) => pushNewMessage(row(chat, id))
const sent = (chat: ConversationId, message: ConversationMessage) => messageSent({ chat, message })

const opened = [CONVERSATION_LIST([row(ann, 9), row(bob, 8)]), chatOpened(bob), history(bob, [eight, six, five])]
const after = (...actions: Parameters<typeof conversationReducer>[1][]) =>
  [...opened, ...actions].reduce(conversationReducer, conversationReducer(undefined, { type: '' }))
const idsIn = ({ chats }: ReturnType<typeof after>, chat: ConversationId) =>
  findChat(chats, chat)?.messages.map(({ messageId }) => messageId)

describe('an open chat', () => {
  it.each([
    ['shows a new text at once, and only once', [arrives(bob, 10), arrives(bob, 10)], [10, 8, 6, 5]],
    [
      'shows an answer once, though both the live socket and the reply bring it',
      [arrives(bob, 10), sent(bob, text(10))],
      [10, 8, 6, 5],
    ],
    [
      'puts our answer before a later text of the customer that arrived first',
      [arrives(bob, 12), sent(bob, text(10))],
      [12, 10, 8, 6, 5],
    ],
    ['keeps a scheduled text after all others', [sent(bob, scheduled), arrives(bob, 10)], [7, 10, 8, 6, 5]],
    ['ignores a text from the same number to another client', [arrives({ ...bob, clientId: '2' }, 10)], [8, 6, 5]],
    ['ignores the history of a chat that is closed', [history(ann, [text(9)])], [8, 6, 5]],
    [
      'ignores an older page of a chat that is closed',
      [CONVERSATION_MORE_HISTORY({ chat: ann, messages: [text(3)], are: 'older' })],
      [8, 6, 5],
    ],
    ['ignores an answer that was sent in another chat', [sent(ann, text(10))], [8, 6, 5]],
    ['ignores a text that was sent to a group', [sent({ customerPhoneNumber: 'grp1' }, text(10))], [8, 6, 5]],
    [
      'adds older pages at the end, without the messages that it already has',
      [CONVERSATION_MORE_HISTORY({ chat: bob, messages: [five, text(4)], are: 'older' })],
      [8, 6, 5, 4],
    ],
    [
      'keeps a text that arrived during a refetch',
      [arrives(bob, 12), history(bob, [text(11), text(8), text(6)], [eight, six, five])],
      [12, 11, 8, 6, 5],
    ],
    [
      'doesn’t restore a message that was deleted during a refetch',
      [messageRemoved(6), history(bob, [text(8), text(6)], [eight, six, five])],
      [8, 5],
    ],
    [
      'loses a scheduled text that a refetch lacks, but none that was scheduled meanwhile',
      [
        sent(bob, scheduled),
        sent(bob, { ...scheduled, messageId: 9 }),
        history(bob, [text(8)], [scheduled, eight, six, five]),
      ],
      [9, 8, 6, 5],
    ],
    [
      'keeps a scheduled text that was moved to a later day after the refetch had been sent',
      [
        sent(bob, scheduled),
        messageChanged({ messageId: 7, change: { sentReceiveDatetime: '2099-01-01 08:00:00' } }),
        history(bob, [text(8)], [scheduled, eight, six, five]),
      ],
      [7, 8, 6, 5],
    ],
    ['stays open when another chat closes', [chatOpened(ann), chatClosed(ann)], [8, 6, 5]],
    ['stays open while a second screen shows it', [chatOpened(bob), chatClosed(bob)], [8, 6, 5]],
    ['is removed with its last screen', [chatClosed(bob)], undefined],
  ])('%s', (_, actions, expected) => {
    expect(idsIn(after(...actions), bob)).toEqual(expected)
  })

  it('keeps a change that was made during a refetch', () => {
    const { chats } = after(
      messageChanged({ messageId: 8, change: { messageText: 'Changed' } }),
      history(bob, [text(8), text(6, { messageStatusText: 'Delivered' })], [eight, six, five]),
    )
    expect(chats[0]?.messages).toMatchObject([{ messageText: 'Changed' }, { messageStatusText: 'Delivered' }, five])
  })

  it('updates a scheduled text when a live one says that it was sent, and keeps its files', () => {
    const files = { attachmentUrls: ['map.png'] }
    const live = { ...scheduled, ...bob, messageStatusText: 'Sent', attachmentUrls: null }
    const { chats } = after(sent(bob, { ...scheduled, ...files }), pushNewMessage(live))
    expect(chats[0]?.messages).toMatchObject([{ messageId: 7, messageStatusText: 'Sent', ...files }, eight, six, five])
  })

  it('keeps its messages apart from those of another open chat', () => {
    const state = after(chatOpened(ann), history(ann, [text(9)]), arrives(bob, 10), arrives(ann, 11))
    expect([idsIn(state, ann), idsIn(state, bob)]).toEqual([
      [11, 9],
      [10, 8, 6, 5],
    ])
  })

  it('gets the texts of a typed number, and of a new group, though the server writes their numbers differently', () => {
    const [typed, two] = [{ customerPhoneNumber: '15550100001' }, { customerPhoneNumber: '5550100001,5550100002' }]
    const state = after(
      chatOpened(typed),
      chatOpened(two),
      arrives(ann, 10),
      sent(two, text(11, { customerPhoneNumber: 'grp1' })),
      arrives({ customerPhoneNumber: 'grp1' }, 12),
    )
    expect([idsIn(state, typed), idsIn(state, two)]).toEqual([[10], [12, 11]])
  })

  it('keeps a scheduled group text, though the server lists it only in the group’s own conversation', () => {
    const two = { customerPhoneNumber: '5550100001,5550100002' }
    const inGroup = { ...scheduled, customerPhoneNumber: 'grp1' }
    const state = after(chatOpened(two), history(two, []), sent(two, inGroup), history(two, [], [inGroup]))
    expect(idsIn(state, two)).toEqual([7])
  })
})

it.each([
  ['is added for a new customer', [sent({ customerPhoneNumber: '555' }, text(10))], ['Text 10', 'Text 9', 'Text 8']],
  [
    'keeps the customer’s later text when the reply to our answer arrives',
    [arrives(bob, 12), sent(bob, text(10))],
    ['Text 12', 'Text 9'],
  ],
  ['shows a sent text in place of a scheduled one', [sent(bob, scheduled), sent(bob, text(10))], ['Text 10', 'Text 9']],
  ['shows an edited message', [messageChanged({ messageId: 8, change: { messageText: 'New' } })], ['Text 9', 'New']],
  ['shows the newest remaining message after a delete', [messageRemoved(8)], ['Text 9', 'Text 6']],
  ['is removed with the last message', [8, 6, 5].map(messageRemoved), ['Text 9']],
])('a conversation’s row %s', (_, actions, expected) => {
  expect(after(...actions).conversation.map(({ messageText }) => messageText)).toEqual(expected)
})
