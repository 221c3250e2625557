import dayjs from 'dayjs'
import { LOGIN_USER, store } from '@/app/store'
import { buildGroupRequest, buildMessageRequest } from './requests'
import { createWriting } from './writing'

const userDetail = { userId: 1, customSignature: 'Nora', customSignatureStatus: true }
beforeAll(() => void store.dispatch(LOGIN_USER({ tokenId: 'token', userDetail })))

it.each([
  ['the composer is empty', [], ''],
  ['text typed after it is kept', ['No ', 'No t', 'No thanks'], 'thanks'],
  ['text typed after it without a space is kept', ['NoO', 'NoOk'], 'Ok'],
  ['a new text typed after clearing the field is kept whole', ['', 'N', 'No', 'Nothing else'], 'Nothing else'],
  ['a text pasted over it is kept whole', ['Nothing else'], 'Nothing else'],
  ['a text with a change before it is kept whole', ['Oh, No'], 'Oh, No'],
])('after the server confirms "No", %s', (_, typed, left) => {
  const writing = createWriting()
  writing.change({ text: 'No', media: ['301'], cannedMsgId: 4 })
  const sentText = { customerNumber: '1', body: 'No', hasTypedText: true, fileCount: 1, sentAtMs: 0 }
  writing.setUnconfirmed(sentText, writing.content())
  for (const text of typed) writing.change({ text })
  writing.change({ media: ['301', '302'] })
  writing.confirm()
  expect(writing.content()).toMatchObject({ text: left, media: ['302'], cannedMsgId: undefined })
})

describe('editing a scheduled text', () => {
  const pending = { messageId: 7, messageDirection: 'INCMMGR', mediaFileIds: '301,,302', attachmentIds: '9' } as const

  it.each(['At 10\n\nNora', 'At 10\n\nSam', 'At 10'])('sends %j unchanged if nothing was edited', (messageText) => {
    const writing = createWriting()
    writing.startEdit({ ...pending, messageText })
    const { isSigned, ...content } = writing.content()
    const request = buildMessageRequest({
      ...content,
      customerNumber: '1',
      signature: isSigned ? 'Nora' : '',
      edited: pending,
    })
    expect(request).toMatchObject({
      textBody: messageText,
      textId: 7,
      messageDirection: 'INCM',
      attachmentIds: '9',
      mediaFileIds: '301,302',
    })
    expect(request).not.toHaveProperty('messageBody')
  })

  it('keeps the changes when "edit" is tapped twice, and doesn’t touch the draft', () => {
    const writing = createWriting()
    writing.change({ text: 'My draft' })
    writing.startEdit(pending)
    writing.change({ text: 'Changed' })
    writing.startEdit(pending)
    expect(writing.content()).toMatchObject({ text: 'Changed', media: ['301', '302'] })
    writing.endEdit()
    expect(writing.content()).toMatchObject({ text: 'My draft', media: [] })
  })
})

it('leaves undefined fields out of the request for a scheduled group text', () => {
  const request = buildGroupRequest({
    to: { groupId: 'grp1' },
    officeId: 11,
    text: ' Hi\n',
    media: ['3'],
    at: dayjs('2031-03-07T14:05'),
  })
  expect(JSON.stringify(request)).toBe(
    '{"officeId":11,"messageBody":"Hi","mediaFileIds":"3","cannedMsgId":"","customerTag":"","scheduledDateTime":"03/07/2031 02:05 PM","groupId":"grp1"}',
  )
})
