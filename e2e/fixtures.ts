import { test as base, expect, type Locator, type Page } from '@playwright/test'
import axe from 'axe-core'
import dayjs from 'dayjs'
import { startService } from '../local-service/testing'

type Service = Awaited<ReturnType<typeof startService>>

// Chromium itself reports every refused or cut request as an error. Refusals and cuts are what many tests are about;
// what the app makes of them is seen on the screen.
const toldByTheBrowser = /^Failed to load resource|^WebSocket connection to/

/**
 * Playwright's `test` with a local service for each worker. Every test starts with fresh sample data and an empty
 * browser, and fails when the page throws or logs an error.
 */
export const test = base.extend<object, { service: Service }>({
  service: [
    // oxlint-disable-next-line no-empty-pattern -- Playwright reads from the pattern what a fixture depends on
    async ({}, provide) => {
      const service = await startService()
      await provide(service)
      await service.stop()
    },
    { scope: 'worker' },
  ],
  baseURL: ({ service }, provide) => provide(service.url),
  page: async ({ page, service }, provide) => {
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(error.stack ?? String(error)))
    page.on('console', (message) => {
      if (message.type() === 'error' && !toldByTheBrowser.test(message.text())) errors.push(message.text())
    })
    await service.dev('/dev/reset')
    await provide(page)
    expect(errors, 'errors in the page').toEqual([])
  },
})

export { expect }

/** Opens the app and signs in as one of the sample users. */
export async function signIn(page: Page, username: string) {
  await page.goto('/')
  await page.getByPlaceholder('Username').fill(username)
  await page.getByPlaceholder('Password').fill('quillory')
  await page.getByRole('button', { name: 'Login' }).click()
}

/** Presses the button with exactly this name. */
export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/** A customer's row in the conversation list. */
export const row = (page: Page, name: string) => page.getByRole('link', { name: new RegExp(`^${name},`) })

/** Drags a row sideways: to the right for its left buttons, by a negative way for its right ones. */
export async function swipe(page: Page, line: Locator, by: number) {
  await line.hover()
  const { x = 0, y = 0, width = 0 } = (await line.boundingBox()) ?? {}
  await page.mouse.move(x + width / 2, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + width / 2 + by, y + 20, { steps: 8 })
  await page.mouse.up()
}

/** Holds back the reply to the next request to such an address. The returned function lets it arrive. */
export async function holdReply(page: Page, address: RegExp) {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(
    address,
    async (route) => {
      const response = await route.fetch()
      await released
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  return async () => {
    const arrived = page.waitForEvent('requestfinished', (request) => address.test(request.url()))
    release()
    await arrived
  }
}

/** Fails on what axe-core finds serious or critical in the page as it stands. */
export async function expectAccessible(page: Page) {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  const violations = () =>
    page.evaluate(async () => {
      const found = await (window as unknown as { axe: typeof axe }).axe.run({ resultTypes: ['violations'] })

      // axe-core wants a control's texts in its name in one run: it joins the lines of a row without a space, and counts
      // an avatar's initials. A name is good when it holds each of the texts.
      const letters = (text: string | null) => (text ?? '').toLowerCase().replace(/[^\p{L}\p{N}]/gu, '')
      const isNamedByItsTexts = ({ target }: axe.NodeResult) => {
        const control = document.querySelector(String(target))
        const name = letters(control?.getAttribute('aria-label') ?? '')
        return [control, ...(control?.querySelectorAll('*') ?? [])]
          .flatMap((part) => (!part || part.closest('[aria-hidden=true]') ? [] : [...part.childNodes]))
          .every((node) => node.nodeType !== Node.TEXT_NODE || name.includes(letters(node.textContent)))
      }

      return found.violations
        .filter(({ impact }) => impact === 'serious' || impact === 'critical')
        .flatMap(({ id, nodes }) =>
          nodes
            .filter((node) => id !== 'label-content-name-mismatch' || !isNamedByItsTexts(node))
            .map((node) => `${id}: ${node.html.slice(0, 200)} ${node.failureSummary}`),
        )
    })
  // What is still fading in has too little contrast.
  await expect.poll(violations).toEqual([])
}

/**
 * Answers the open picker with a day ("2031-03-07"), a time ("2:30 PM") or both, and presses "Select".
 */
export async function pickDate(page: Page, { day, time }: { day?: string; time?: string }) {
  const picker = page.getByRole('dialog').last()
  const choose = (name: string | RegExp) => picker.getByRole('radio', { name, exact: true }).click()

  if (day) {
    const date = dayjs(day)
    const heading = picker.getByRole('button', { name: /choose a year$/ })
    await heading.click()
    await expect(heading).toContainText('–')
    const pagesAhead = Math.floor((date.year() - Number.parseInt(await heading.innerText())) / 20)
    for (let turned = 0; turned < Math.abs(pagesAhead); turned++) {
      await picker.getByRole('button', { name: pagesAhead > 0 ? 'Next years' : 'Previous years' }).click()
    }
    for (const name of ['YYYY', 'MMMM YYYY', 'MMMM D, YYYY']) await choose(date.format(name))
  }
  if (time) {
    const [hour = '', minute = '', half = ''] = time.split(/[: ]/)
    await picker.getByRole('button', { name: 'Select', exact: true }).waitFor()
    if (await picker.getByRole('radio', { name: /^Time,/ }).isVisible()) await choose(/^Time,/)
    await picker.getByRole('textbox', { name: 'Hour' }).fill(hour)
    await picker.getByRole('textbox', { name: 'Minute' }).fill(minute)
    await choose(half)
  }
  await picker.getByRole('button', { name: 'Select', exact: true }).click()
}
