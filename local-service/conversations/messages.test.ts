import { once } from 'node:events'
import { WebSocket } from 'ws'
import { signInUser, send, withService, withUser, type Row } from '../testClient'

const service = withService()
const owner = withUser(service, 'owner')

const ines = '(555) 010-2213'
const awkward = 'Tom & Co #1 100%+\nsecond line, with ünïcode 👍\n\nNora Pell, Harbor Lane Tax & Books'

const historyOf = async (customerNumber: string) =>
  (await owner.get('getConversationHistory', { customerNumber, fromDate: '2000-01-01', toDate: '2100-01-01' })).data
    .customerConversations

type Frame = Row & { unreadMessageCount: number; readMessageIds: string; message: string }

/** Opens a live connection. `next` resolves to the next frame with the given field, `seen` has all frames so far. */
async function listen(token: string, clients = 'null') {
  const socket = new WebSocket(`${service.url.replace('http', 'ws')}/mossgate/websocket/null/${clients}`)
  const seen: Frame[] = []
  let read = 0
  socket.on('message', (frame) => seen.push(JSON.parse(String(frame))))
  const closed = new Promise<number>((resolve) => socket.on('close', resolve))
  await once(socket, 'open')
  socket.send(`OAuth2:${token}`)
  const next = async (field: keyof Frame): Promise<Frame> => {
    for (;;) {
      if (read === seen.length) await once(socket, 'message')
      const frame = seen[read++]
      if (frame && field in frame) return frame
    }
  }
  return { socket, seen, next, closed }
}

const isReady = async (connections: number) => {
  while ((await service.dev('/dev/live')).filter(({ authenticated }) => authenticated).length !== connections);
}

it('sends a text exactly as typed, queued at first and then delivered', async () => {
  const { data } = await owner.post('sendMessage', {
    customerNumber: ines,
    messageBody: awkward,
    officeId: 12,
  })
  expect(data.customerConversation).toMatchObject({
    messageText: awkward,
    messageStatusText: 'Queued',
    officeId: '12',
  })
  const { messageId } = data.customerConversation
  const { data: status } = await owner.get('getMessageDeliveryStatus', { messageId })
  expect(status.deliveryStatusResponse).toEqual({ status: 'success', messageDeliveryStatus: 'Delivered' })
  expect((await historyOf(ines)).at(-1)).toMatchObject({
    messageId,
    messageText: awkward,
    username: 'Nora Pell',
  })

  await owner.post('deleteMessage', { textId: messageId, messageDirection: 'OUTG' })
  expect((await historyOf(ines)).at(-1)?.messageId).not.toBe(messageId)
})

it('stores the files of a text, and serves them with their extension', async () => {
  const form = new FormData()
  form.append('file1', new File(['first'], 'notes.TXT', { type: 'text/plain' }))
  form.append('file2', new File(['%PDF'], 'my tax return.pdf', { type: 'application/pdf' }))
  const { data } = await owner.post('sendMessage', { customerNumber: ines, messageBody: '' }, form)
  expect(data.mediaFileUrlList).toEqual([expect.stringMatching(/\.txt$/), expect.stringMatching(/\.pdf$/)])
  const file = await fetch(data.mediaFileUrlList[1] ?? '')
  expect([file.headers.get('Content-Type'), await file.text()]).toEqual(['application/pdf', '%PDF'])

  const { parts } = (await service.dev('/dev/requests')).at(-1) ?? {}
  expect(parts?.map((part) => part.fileName)).toEqual(['notes.TXT', 'my tax return.pdf'])
})

it('serves the pictures of the sample conversations', async () => {
  const urls = (await historyOf(ines)).flatMap((message) => message.attachmentUrls ?? [])
  expect(urls.length).toBeGreaterThan(1)
  for (const url of urls) expect((await fetch(url)).headers.get('Content-Type')).toBe('image/jpeg')
})

it.each([
  ['nothing', { customerNumber: ines, messageBody: ' ' }],
  ['too long a text', { customerNumber: ines, messageBody: 'x'.repeat(1601) }],
  ['a text to somebody who said stop', { customerNumber: '(555) 010-6120', messageBody: 'Hi' }],
  ['a text from a strange office', { customerNumber: ines, messageBody: 'Hi', officeId: 99 }],
])('refuses %s', async (_, query) => {
  expect((await owner.post('sendMessage', query)).data).toMatchObject({ status: 'error', message: /./ })
})

describe('a live connection', () => {
  it('receives customers’ messages, and which ones were read', async () => {
    const live = await listen(owner.tokenId)
    await isReady(1)
    const { message: before } = (await owner.bare('mossgate/unReadMessageCount.json')).data
    await service.dev('/dev/incoming', {
      from: '5550109999',
      name: 'Ada Fenwick',
      text: 'Are you open today?',
    })
    const row = await live.next('messageId')
    expect(row).toMatchObject({
      customerPhoneNumber: '(555) 010-9999',
      customerFullName: 'Ada Fenwick',
      messageText: 'Are you open today?',
      unreadMessage: true,
      clientId: '48213',
      tags: null,
      systemDNT: null,
    })
    expect((await live.next('unreadMessageCount')).unreadMessageCount).toBe(Number(before) + 1)

    await historyOf('(555) 010-9999')
    const read = await live.next('readMessageIds')
    expect(read).toEqual({ unreadMessageCount: Number(before), readMessageIds: String(row.messageId) })
    live.socket.close()
  })

  it('receives the texts of colleagues, but not the user’s own', async () => {
    const author = await listen(owner.tokenId)
    const colleague = await listen((await signInUser(service.url, 'staff')).tokenId)
    const stranger = await listen((await signInUser(service.url, 'limited')).tokenId)
    await isReady(3)
    await owner.post('sendMessage', { customerNumber: ines, messageBody: 'On my way' })
    expect(await colleague.next('messageId')).toMatchObject({
      messageText: 'On my way',
      unreadMessage: false,
    })
    await service.dev('/dev/live', { message: 'The service restarts at noon.' })
    for (const { next, seen } of [author, stranger]) {
      await next('message')
      expect(seen.some((frame) => 'messageId' in frame)).toBe(false)
    }
    for (const { socket } of [author, colleague, stranger]) socket.close()
  })

  it('receives only the chosen clients’ messages for support users', async () => {
    const support = await signInUser(service.url, 'support')
    const live = await listen(support.tokenId, '48590')
    await isReady(1)
    await service.dev('/dev/incoming', { from: '5550103316', text: 'For the taxes' })
    await service.dev('/dev/incoming', { from: '5550103316', text: 'For the dog', clientId: '48590' })
    expect(await live.next('messageId')).toMatchObject({ messageText: 'For the dog', clientId: '48590' })
    live.socket.close()
  })

  it('closes if its token is invalid or expires', async () => {
    expect(await (await listen('made-up')).closed).toBe(1008)
    const live = await listen(owner.tokenId)
    await isReady(1)
    await service.dev('/dev/expire')
    expect(await live.closed).toBe(1008)
    expect(await service.dev('/dev/live')).toEqual([])
  })
})

describe('a scheduled text', () => {
  const scheduledDateTime = `03/07/${new Date().getFullYear() + 2} 02:30 PM`
  const schedule = async () => {
    const form = new FormData()
    form.append('file1', new File(['%PDF'], 'form.pdf'))
    const query = { customerNumber: ines, messageBody: 'Later', mediaFileIds: '301', scheduledDateTime }
    const { messageId } = (await owner.post('sendMessage', query, form)).data.customerConversation
    return { textId: messageId, messageDirection: 'OUTG' }
  }

  it('waits in its conversation without hiding it from the list, and can’t be changed once it is due', async () => {
    const about = await schedule()
    expect((await historyOf(ines)).at(-1)).toMatchObject({ messageStatusText: 'Pending' })
    const { data } = await owner.get('getCustomerConversations')
    expect(data.customerConversations[0]).toMatchObject({ customerPhoneNumber: ines, messageDirection: 'INCM' })

    await owner.post('reschedulePendingMessage', { ...about, rescheduleTime: '03/07/2020 02:30 PM' })
    expect((await historyOf(ines)).at(-1)).toMatchObject({ messageStatusText: 'Delivered' })
    expect((await owner.post('deletePendingMessage', about)).data).toMatchObject({ status: 'error' })
  })

  it('moves to another customer with only the files that the request names', async () => {
    await owner.post('updatePendingMessageContact', {
      ...(await schedule()),
      customerPhoneNumber: '5550109999',
      mediaFileIds: '301',
    })
    expect(await historyOf('5550109999')).toMatchObject([
      { messageText: 'Later', attachmentUrls: [expect.stringMatching(/png$/)] },
    ])
    expect((await historyOf(ines)).at(-1)?.messageText).not.toBe('Later')
  })
})

it('uses one group for the same numbers in any order, and lists its members', async () => {
  const sendTo = async (request: object) => {
    const form = new FormData()
    form.append(
      'groupTextRequest',
      new File([JSON.stringify({ messageBody: 'Hi', ...request })], '1.json', { type: 'application/json' }),
    )
    return send(service.url, 'mossgate/sendGroupText.json', { method: 'POST', body: form, headers: owner.headers })
  }
  const groupId = (await sendTo({ customerNumbers: [ines, '5550109999'] })).data.customerConversation
    .customerPhoneNumber
  await sendTo({ customerNumbers: ['(555) 010-9999', '555.010.2213'] })
  await sendTo({ groupId })
  expect(groupId).toContain('grp')
  expect(await historyOf(groupId)).toHaveLength(3)
  expect((await owner.get('getGroupContacts', { groupId })).data).toMatchObject({
    data: [{ firstName: 'Ines', lastName: 'Halvard', mobile: ines }, { mobile: '(555) 010-9999' }],
  })
  expect((await sendTo({ groupId, officeId: null })).code).toBe(400)
})
