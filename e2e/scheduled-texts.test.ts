/*
 * Tests what happens to a scheduled text in a conversation when it is edited, moved, sent, or
 * deleted by the user or a colleague. Editing borrows the message field, so the user's own draft,
 * its office and its inserted template have to be set aside and come back afterwards. Many tests
 * therefore write a draft first, start editing and then look at what the field holds. Colleagues
 * act through the service directly, while faults, altered replies and held replies create the
 * moments when the app knows less than the server.
 */
import type { Page } from '@playwright/test'
import type { Dayjs } from 'dayjs'
import { signInUser } from '../local-service/testClient'
import type { ConversationMessage } from '../src/services/records'
import {
  bubble,
  button,
  changeReply,
  delayReply,
  expect,
  expectText,
  message,
  openChat,
  pick,
  pickDate,
  press,
  requestsTo,
  row,
  send,
  type Service,
  signIn,
  test,
  withoutLiveConnection,
} from './fixtures'

/**
 * Recognises the text by its wording in bubbles, in the message field and in the server's records.
 * Once a test has rewritten the text, this no longer finds it. Without the g flag, repeated test()
 * calls keep no position between them.
 */
const scheduled = /we meet on/
const editButton = (page: Page) => button(page, 'Edit scheduled message')

/** Deletes Devan Mallory's scheduled text as a colleague who uses the app at the same time. */
async function deleteAsColleague(service: Service, today: Dayjs) {
  const colleague = await signInUser(service.url, 'staff')
  const day = today.format('YYYY-MM-DD')
  // Asks for today alone, so the scheduled text has to be listed under the current day.
  const chat = { customerNumber: '(555) 010-8804', fromDate: day, toDate: day }
  const { customerConversations } = (await colleague.get('getConversationHistory', chat)).data
  const { messageId = 0 } = customerConversations.find(({ messageText }) => scheduled.test(messageText)) ?? {}
  const deleted = await colleague.post('deletePendingMessage', { textId: messageId, messageDirection: 'OUTG' })
  // If the deletion failed unnoticed, the app would seem to be at fault for still showing the
  // text.
  expect(deleted.data).toMatchObject({ status: 'success' })
}

test('a scheduled text that a colleague has deleted disappears when the user returns', async ({
  page,
  service,
  today,
}) => {
  await openChat(page, 'Devan Mallory')
  await expect(bubble(page, scheduled)).toBeVisible()
  await deleteAsColleague(service, today)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(bubble(page, scheduled)).toBeHidden()
  // The buttons belong to the text, so they must go with it and not stay behind.
  await expect(editButton(page)).toHaveCount(0)
})

test('a scheduled text disappears although the reply to its deletion was lost', async ({ page, service }) => {
  await openChat(page, 'Devan Mallory')
  // With "after" the service deletes the text and then loses the reply. The app reports a failure,
  // yet it has to find out that the text is gone.
  await service.dev('/dev/fault', { path: 'mossgate/deletePendingMessage.json', drop: 'after' })
  await press(page, 'Delete scheduled message')
  await press(page, 'Yes')
  await expectText(page, 'Please try again')
  await expect(bubble(page, scheduled)).toBeHidden()
})

test('a scheduled text that the user deletes while editing it doesn’t become a new message', async ({ page }) => {
  await openChat(page, 'Devan Mallory')
  await message(page).fill('My draft')
  await editButton(page).click()
  // The draft has made room for the scheduled text, so what comes back below was kept elsewhere in
  // the meantime.
  await expect(message(page)).toHaveValue(scheduled)
  await press(page, 'Delete scheduled message')
  await press(page, 'Yes')
  await expect(bubble(page, scheduled)).toBeHidden()
  await expect(message(page)).toHaveValue('My draft')
  // The user deleted the text deliberately, so there is no question or notice about what was in
  // the field. The next test has the opposite case.
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('what was written in a scheduled text that is gone becomes a new message', async ({ page, service, today }) => {
  await openChat(page, 'Devan Mallory')
  await message(page).fill('My draft')
  // The user has tried to delete the text before, but that has failed.
  await service.dev('/dev/fault', { path: 'mossgate/deletePendingMessage.json', drop: 'before' })
  await press(page, 'Delete scheduled message')
  await press(page, 'Yes')
  await expectText(page, 'Please try again')
  // With "before" the deletion never took effect, so the text can still be edited. The failed
  // attempt must not make the app treat the later loss as the user's own wish and throw the edit
  // away.
  await editButton(page).click()
  await message(page).fill('We meet at noon')
  await deleteAsColleague(service, today)
  await send(page).click()
  await expectText(page, /no longer scheduled/)
  await press(page, 'Ok')
  // Nothing is lost: the draft comes first, then a blank line, then what was written in the
  // scheduled text.
  await expect(message(page)).toHaveValue('My draft\n\nWe meet at noon')
  await send(page).click()
  await expect(bubble(page, /We meet at noon/)).toBeVisible()
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a scheduled text loses its buttons once it has been sent, though the server takes a moment', async ({ page }) => {
  // Without live updates, the app has to ask the server to learn that the text was sent.
  await withoutLiveConnection(page)
  // Read anew for every changed reply. The text is given the current time but stays "Pending",
  // like one that is due and that the server hasn't sent yet.
  let messageStatusText = 'Pending'
  const sentReceiveDatetime = new Date().toISOString()
  await changeReply(page, /getConversationHistory/, ({ customerConversations, ...reply }) => ({
    ...reply,
    customerConversations: (customerConversations as ConversationMessage[]).map((each) =>
      scheduled.test(each.messageText ?? '') ? { ...each, sentReceiveDatetime, messageStatusText } : each,
    ),
  }))
  await signIn(page, 'owner')
  await row(page, 'Devan Mallory').click()
  await expect(editButton(page)).toBeVisible()
  // The user does nothing after this, so the buttons can go only if the app keeps asking while a
  // due text is pending.
  messageStatusText = 'Delivered'
  await expect(editButton(page)).toBeHidden()
  await expect(bubble(page, scheduled)).toBeVisible()
})

test('a scheduled text shows what the server has accepted, even if the replies don’t contain it', async ({ page }) => {
  // Cuts the replies down to their status, so the app has to show the text, image and date that it
  // sent itself.
  await changeReply(page, /(updatePendingMessage|reschedulePendingMessage)\./, ({ status }) => ({ status }))
  await openChat(page, 'Devan Mallory')
  await editButton(page).click()
  await message(page).fill('We meet at noon')
  await press(page, 'Media Library')
  await press(page, 'parking-map.png')
  // With the history held, the new wording can't come from a reload. The image is checked after
  // the release, when the reloaded conversation may have replaced the app's own copy.
  const refetch = await delayReply(page, /getConversationHistory/)
  await send(page).click()
  await expect(bubble(page, /^We meet at noon/)).toBeVisible()
  await refetch()
  await expect(button(page, 'Open image')).toBeVisible()

  // Two years ahead keeps the date in the future on any day of the year: a run on 31 December 2030
  // picks 9 March 2032.
  const year = new Date().getFullYear() + 2
  await press(page, 'Reschedule')
  await pickDate(page, { day: `${year}-03-09`, time: '8:00 AM' })
  await expect(bubble(page, `Mar 9, ${year} 8:00 AM`).last()).toBeVisible()
})

test('a scheduled text keeps its own office when it is edited or gets another recipient', async ({ page, service }) => {
  const [harborLane, millStreet, oldTown] = ['11', '12', '13']
  const chooseOffice = async (name: string) => {
    await press(page, /^Select office/)
    await pick(page, name)
    await press(page.getByRole('dialog'), 'Submit')
  }
  await openChat(page, 'Devan Mallory')
  // Gives the conversation another office than the scheduled text has, so that a mix-up of the two
  // shows in the requests.
  await chooseOffice('Old Town')
  await message(page).fill('My draft')

  await editButton(page).click()
  await expect(button(page, 'Select office, Harbor Lane')).toBeVisible()
  await send(page).click()
  await expect(message(page)).toHaveValue('My draft')
  await editButton(page).click()
  await chooseOffice('Mill Street')
  await send(page).click()
  // The choice of Mill Street was made for the scheduled text. The draft has to return with Old
  // Town, or it would go out from the wrong office.
  await expect(button(page, 'Select office, Old Town')).toBeVisible()
  expect(await requestsTo(service, 'updatePendingMessage')).toMatchObject([
    { query: { officeId: harborLane } },
    { query: { officeId: millStreet } },
  ])

  await send(page).click()
  await expect(bubble(page, /^My draft/)).toBeVisible()
  await press(page, 'Change recipient')
  await page.getByRole('dialog').getByRole('searchbox').fill('tobias')
  await page.getByRole('radio', { name: /^Tobias Renn/ }).click()
  await press(page, 'Update')
  await expect(page.getByRole('heading', { name: 'New Message' })).toBeVisible()
  expect(await requestsTo(service, 'sendMessage')).toMatchObject([{ query: { officeId: oldTown } }])
  // The change of recipient uses '12', the office of the last edit, although the conversation
  // itself is on '13'.
  expect(await requestsTo(service, 'updatePendingMessageContact')).toMatchObject([{ query: { officeId: millStreet } }])
})

test('agreeing to the carriers’ penalties sends the text, and not the scheduled one that is being edited by then', async ({
  page,
  service,
}) => {
  await openChat(page, 'Devan Mallory')
  await expect(bubble(page, scheduled)).toBeVisible()
  const body = { status: 'warning', message: 'Your business is not certified.' }
  await service.dev('/dev/fault', { path: 'mossgate/sendMessage.json', body })
  const release = await delayReply(page, /sendMessage/)
  await message(page).fill('See you soon')
  await send(page).click()
  // Editing starts while the other text is still on its way, so the message field holds the
  // scheduled text when the warning arrives.
  await editButton(page).click()
  await release()
  await press(page, 'Agree to Pay Penalties')
  await expect(bubble(page, /^See you soon/)).toBeVisible()
  await expect(message(page)).toHaveValue(scheduled)
  // Agreeing must repeat the text that was warned about. An update here would mean that the app
  // had taken the content of the field instead.
  expect(await requestsTo(service, 'updatePendingMessage')).toHaveLength(0)
})

test('a template that was inserted into a draft is still replaced by the next after a scheduled text was edited', async ({
  page,
}) => {
  const insert = async (template: RegExp) => {
    await press(page, 'Message Templates')
    await press(page, template)
  }
  await openChat(page, 'Devan Mallory')
  await message(page).fill('Hello.')
  await insert(/^Directions/)
  // The s flag lets the dot match line breaks, in case the template has several lines.
  await expect(message(page)).toHaveValue(/^Hello\. .*map\.$/s)
  await editButton(page).click()
  await insert(/^Office hours/)
  // The template joins the scheduled text and doesn't replace it, because nothing was inserted
  // there before.
  await expect(message(page)).toHaveValue(/we meet on/)
  await press(page, 'Cancel editing')
  await insert(/^Office hours/)
  // The first template is gone and "Hello." has stayed. The app must remember for the draft which
  // part was inserted, and the insertion made during editing must not overwrite that.
  await expect(message(page)).not.toHaveValue(/map\./)
  await expect(message(page)).toHaveValue(/^Hello\. /)
})
