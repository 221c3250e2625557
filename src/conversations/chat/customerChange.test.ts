import { CONVERSATION_LIST, store } from '@/app/store'
import { signInAs, withService } from '@/testing/service'
import { changeCustomer } from './customerChange'
import { DraftStore } from './drafts'

withService()

it('changes the number in the customer’s row and draft, but not for another client’s customer', async () => {
  await signInAs('support', '48213,48590')
  const ours = { customerPhoneNumber: '(555) 010-3316', clientId: 48213 }
  const theirs = { ...ours, clientId: 48590 }
  const renumbered = { ...ours, customerPhoneNumber: '(555) 010-9999' }
  store.dispatch(CONVERSATION_LIST([theirs, ours, renumbered].map((chat, messageId) => ({ ...chat, messageId }))))
  await DraftStore.setDraftMessage(ours, { messageText: 'Ours' })
  await DraftStore.setDraftMessage(theirs, { messageText: 'Theirs' })

  await changeCustomer({ ...ours, customerPhoneNumber: '5550103316' }, { customerPhoneNumber: '(555) 010-9999' })

  expect(store.getState().conversation.conversation).toEqual([
    { ...theirs, messageId: 0 },
    { ...renumbered, messageId: 1 },
  ])
  const drafts = await Promise.all([renumbered, ours, theirs].map(DraftStore.getDraftMessage))
  expect(drafts.map((draft) => draft?.messageText)).toEqual(['Ours', undefined, 'Theirs'])
})

it.each([
  ['no state', [], undefined],
  ['the state that the new number already had', [{ customerPhoneNumber: '5550109999', messageId: 2, systemDNT: 8 }], 8],
])(
  'doesn’t take the do-not-text state along to a new number, whose row then has %s',
  async (_case, others, systemDNT) => {
    await signInAs('owner')
    const before = { customerPhoneNumber: '5550103316', messageId: 1, systemDNT: 5, systemWrongNumber: 6 }
    store.dispatch(CONVERSATION_LIST([before, ...others]))

    await changeCustomer(before, { customerPhoneNumber: '5550109999' })

    expect(store.getState().conversation.conversation).toEqual([
      { customerPhoneNumber: '5550109999', messageId: 1, systemDNT },
    ])
  },
)
