import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import {
  bubble,
  changeReply,
  delayReply,
  expect,
  expectLive,
  expectText,
  field,
  message,
  press,
  requestsTo,
  row,
  send,
  signIn,
  tab,
  test,
  withoutLiveConnection,
} from './fixtures'

const ines = '(555) 010-2213'
const firstPage = 'mossgate/getCustomerConversations.json'

/** Adds scheduled messages to conversations. Above five of them, a phone's screen has no space for the last sent one. */
const withScheduled = (page: Page, count: number) =>
  changeReply(page, /getConversationHistory/, (reply) => ({
    ...reply,
    customerConversations: [
      ...(reply.customerConversations as object[]),
      ...[1, 2, 3, 4, 5].slice(0, count).map((days) => ({
        messageId: 900_000 + days,
        messageDirection: 'OUTG',
        messageText: `Reminder ${days}`,
        messageStatusText: 'Pending',
        sentReceiveDatetime: dayjs().add(days, 'day').toISOString(),
      })),
    ],
  }))

test('new texts are in view above many scheduled ones, and are marked as read only then', async ({ page, service }) => {
  await signIn(page, 'owner')
  await expectLive(service)
  await withScheduled(page, 5)
  await row(page, 'Ines Halvard').click()
  await expect(bubble(page, /mortgage interest/)).toBeInViewport({ ratio: 1 })

  await service.dev('/dev/incoming', { from: ines, text: 'Are you there?' })
  await expect(bubble(page, 'Are you there?')).toBeInViewport({ ratio: 1 })
  await expect.poll(() => requestsTo(service, 'getConversationHistory')).toHaveLength(2)

  await service.dev('/dev/incoming', { from: ines, text: `I have a question${', and another'.repeat(100)}` })
  await service.dev('/dev/incoming', { from: ines, text: 'Sorry!' })
  await expect.poll(async () => (await requestsTo(service, 'getConversationHistory')).length).toBeGreaterThan(2)
  await expect(bubble(page, 'Sorry!')).toBeInViewport({ ratio: 1 })

  await message(page).fill('Yes, I am')
  await send(page).click()
  await expect(bubble(page, /Yes, I am/)).toBeInViewport({ ratio: 1 })
})

for (const scheduled of [0, 1])
  test(`a conversation opens at its newest text, after tall ones and before ${scheduled} scheduled`, async ({
    page,
    service,
  }) => {
    const texts = Array.from(
      { length: 14 },
      (_, place) => `Text ${place + 1}${' and more'.repeat(place % 3 < 2 ? 0 : 40)}`,
    )
    for (const text of texts) await service.dev('/dev/incoming', { from: ines, text })
    await signIn(page, 'owner')
    await withScheduled(page, scheduled)
    await row(page, 'Ines Halvard').click()
    // The templates are read once the conversation has been drawn.
    await expect.poll(() => requestsTo(service, 'cannedMessage/getAll')).not.toEqual([])
    await expect(bubble(page, 'Text 14')).toBeInViewport({ ratio: 1 })
  })

/** Changes replies as if the user had saved a filter by one office in an earlier session. */
const withSavedOffice = (page: Page, mayArrive?: Promise<void>) =>
  changeReply(page, /getCustomerConversations/, async (reply) => {
    await mayArrive
    return { ...reply, dialogFilterSettings: { ...(reply.dialogFilterSettings as object), offices: '11' } }
  })

function gate() {
  let open = () => {}
  const opened = new Promise<void>((resolve) => (open = resolve))
  return { opened, open }
}

test('a search before the first page has loaded keeps the saved filter', async ({ page, service }) => {
  const arrival = gate()
  await withSavedOffice(page, arrival.opened)
  await withoutLiveConnection(page)
  await signIn(page, 'owner')
  const search = page.getByPlaceholder('Search contact')
  await search.fill('Ines')
  await search.press('Enter')
  arrival.open()
  await expect
    .poll(() => requestsTo(service, 'searchCustomerConversations'))
    .toMatchObject([{ query: { offices: '11', customerName: 'Ines' } }])
  await press(page, /^Filters/)
  await press(page, 'Advanced')
  await expectText(page, '1 Office selected')
})

test('a search after the first page has failed loads the saved filter first', async ({ page, service }) => {
  await withSavedOffice(page)
  await withoutLiveConnection(page)
  await service.dev('/dev/fault', { path: firstPage, status: 500 })
  await signIn(page, 'owner')
  await expectText(page, 'Try Again')
  const search = page.getByPlaceholder('Search contact')
  await search.fill('Tobias')
  await search.press('Enter')
  await expect(row(page, 'Tobias Renn')).toBeVisible()
  await expect
    .poll(() => requestsTo(service, 'searchCustomerConversations'))
    .toMatchObject([{ query: { offices: '11' } }])
})

test('a text that arrives before the live connection is open appears in the list', async ({ page, service }) => {
  const connection = gate()
  await page.routeWebSocket(/websocket/, async (socket) => {
    await connection.opened
    socket.connectToServer()
  })
  // The list is still being downloaded when the connection opens, and doesn't contain the text yet.
  const letListArrive = await delayReply(page, /getCustomerConversations/)
  await signIn(page, 'owner')
  await expect.poll(() => requestsTo(service, 'getCustomerConversations')).toHaveLength(1)
  await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
  connection.open()
  await expectLive(service)
  await letListArrive()
  await expect(row(page, 'Petra Quist')).toBeVisible()
})

test('a new conversation is listed only once, even if the reply to its first text names no client', async ({
  page,
  service,
}) => {
  await changeReply(page, /sendMessage/, (reply) => ({
    ...reply,
    customerConversation: { ...(reply.customerConversation as object), clientId: undefined },
  }))
  // Make the window so high that all rows are rendered.
  await page.setViewportSize({ width: 390, height: 3500 })
  await signIn(page, 'owner')
  await press(page, 'New Message')
  await field(page, 'Enter name or phone number').fill('5550107788')
  await press(page, /5550107788/)
  await message(page).fill('Welcome')
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await press(page, 'Cancel')
  const rows = row(page, '\\(555\\) 010-7788')
  await expect(rows).toHaveCount(1)

  await expectLive(service)
  await service.dev('/dev/offline')
  await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
  await service.dev('/dev/online')
  await expect(row(page, 'Petra Quist')).toBeVisible({ timeout: 30_000 })
  await expect(rows).toHaveCount(1)
})

test('the unread count is requested until it arrives, and again when the user returns to the app', async ({
  page,
  service,
}) => {
  await withoutLiveConnection(page)
  await service.dev('/dev/fault', { path: 'mossgate/unReadMessageCount.json', status: 502, times: 2 })
  await signIn(page, 'owner')
  await expect(tab(page, 'Dialog')).toContainText('10')

  await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(tab(page, 'Dialog')).toContainText('11')
})
