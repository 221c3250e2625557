import { LOGIN_USER, store } from '@/app/store'
import { createWriting, type Unconfirmed, type WritingState } from '@/composer/writing'
import { handOver, moveDraft, takeBack } from './drafts'

/** A new message that is being sent */
function sending(text: string) {
  const writing = createWriting()
  const unconfirmed: Unconfirmed = {
    customerNumber: '',
    body: text,
    hasTypedText: true,
    fileCount: 0,
    sentAtMs: 0,
    sentPrefix: text,
  }
  writing.changeDraft({ text })
  writing.set({ isSending: true, unconfirmed })
  return writing
}
const refused: Partial<WritingState> = { isSending: false, unconfirmed: undefined }
const replyLost: Partial<WritingState> = { isSending: false }
const settled = () => new Promise((resolve) => setTimeout(resolve))

it.each([
  ['both are refused', refused, refused, 'Two\n\nOne', undefined],
  ['the first may have arrived', replyLost, refused, 'One\n\nTwo', 'One'],
  ['the second may have arrived', refused, replyLost, 'Two\n\nOne', 'Two'],
])('two new messages to a customer become one draft when %s', async (_, first, second, text, inDoubt) => {
  store.dispatch(LOGIN_USER({ tokenId: 'token' }))
  const chat = { customerPhoneNumber: `555${text}${inDoubt}` }
  const [one, two] = [sending('One'), sending('Two')]
  void handOver(one, chat)
  await settled()
  void handOver(two, chat)
  await settled()
  one.set(first)
  await settled()
  two.set(second)
  await settled()
  const { draft, unconfirmed } = two.state.get()
  expect([draft.text, unconfirmed?.sentPrefix]).toEqual([text, inDoubt])
})

it('a failed message is in no new message to others, and only in one after it was sent again', async () => {
  store.dispatch(LOGIN_USER({ tokenId: 'token' }))
  const chat = { customerPhoneNumber: '5550109876' }
  const failed = sending('Hello stranger')
  await handOver(failed, chat)
  failed.set(refused)
  const [first, second] = [createWriting(), createWriting()]
  const texts = async () => {
    await settled()
    return [first, second].map((writing) => writing.content().text)
  }

  takeBack(first, chat)()
  expect(await texts()).toEqual(['', ''])
  const onOtherRecipients = takeBack(first, chat)
  expect(await texts()).toEqual(['Hello stranger', ''])
  onOtherRecipients()
  takeBack(second, chat)
  expect(await texts()).toEqual(['', 'Hello stranger'])
  second.set({ isSending: true })
  takeBack(first, chat)
  expect(await texts()).toEqual(['', 'Hello stranger'])
})

it('a failed message to a number stays when a customer gets that number', async () => {
  store.dispatch(LOGIN_USER({ tokenId: 'token' }))
  const [before, now] = [{ customerPhoneNumber: '5550102213' }, { customerPhoneNumber: '5550109999' }]
  takeBack(createWriting(), before)
  const failed = sending('Is this your new number?')
  await handOver(failed, now)
  failed.set(refused)
  await moveDraft(before, now.customerPhoneNumber)
  const next = createWriting()
  takeBack(next, now)
  await settled()
  expect(next.content().text).toBe('Is this your new number?')
})
