import type { Page } from '@playwright/test'
import { enter } from '../local-service/testClient'
import { button, choose, expect, field, line, openTab, press, requestsTo, sees, signIn, test } from './fixtures'

/** Puts the app into the background for 90 seconds, after which its cached lists are stale. */
async function whileInBackground(page: Page, meanwhile: () => Promise<unknown>) {
  const setVisibility = (state: 'hidden' | 'visible', laterMs = 0) =>
    page.evaluate(
      ([value, ms]) => {
        const now = Date.now.bind(Date)
        Date.now = () => now() + ms
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
      },
      [state, laterMs] as const,
    )
  await setVisibility('hidden')
  await meanwhile()
  await setVisibility('visible', 90_000)
}

type Contacts = { data: { contacts: Record<string, unknown>[] } }

test('editing a contact keeps what a colleague has changed in the meantime', async ({ page, service }) => {
  const colleague = await enter(service.url, 'staff')
  const { data: found } = await colleague.get<Contacts>('searchContacts', {
    searchKey: 'Alasdair',
    pageNum: '1',
    pageSize: '50',
  })
  const [alasdair] = found.data.contacts
  const change = (values: object) =>
    colleague.post('updateFieldForCustomers', { customerIds: String(alasdair?.id) }, values)

  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await line(page, 'Alasdair Finch').click()
  await whileInBackground(page, () => change({ 'Filing status': 'Widower' }))
  await sees(page, 'Widower')
  await press(page, 'Edit')
  await field(page, 'Email').fill('alasdair@finch.example')
  await press(page, 'Save')
  await sees(page, 'Contact updated successfully')
  expect(await requestsTo(service, 'updateContact')).toMatchObject([
    { body: { email: 'alasdair@finch.example', customFields: { 'Filing status': 'Widower' } } },
  ])
})

test('editing an appointment doesn’t undo its cancellation in another window', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  const entry = button(page, /Ines Halvard - - Tax return/).first()
  await entry.click()
  const other = await page.context().newPage()
  await whileInBackground(page, async () => {
    await other.goto('/')
    await openTab(other, 'Appointments')
    await button(other, /Ines Halvard - - Tax return/)
      .first()
      .click()
    await press(other, 'Edit')
    await choose(other, 'Status', 'Cancelled')
    await press(other, 'Update')
    await expect(button(other, 'Status, Cancelled')).toBeDisabled()
    await other.close()
  })
  await expect(button(page, 'Status, Cancelled')).toBeDisabled()
  await press(page, 'Edit')
  await field(page, 'City').fill('Alder Bay')
  await press(page, 'Update')
  await expect(field(page, 'City')).not.toBeEditable()
  const [, ours] = await requestsTo(service, 'api/v1/appointment', 'PUT')
  expect(JSON.stringify(ours?.body)).toMatch(/Cancelled/)
  expect(JSON.stringify(ours?.body)).toMatch(/Alder Bay/)
})
