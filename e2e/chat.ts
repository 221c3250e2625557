import type { Page } from '@playwright/test'
import type { startService } from '../local-service/testing'
import { expect, row, signIn } from './fixtures'

type Service = Awaited<ReturnType<typeof startService>>

/** The composer of the screen on top */
export const message = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true })
export const send = (page: Page) => page.getByRole('button', { name: 'Send', exact: true })

/** A text in the conversation on top, not in a row of the list. */
export const bubble = (page: Page, text: string | RegExp) =>
  page.getByRole('log').getByText(text).filter({ visible: true })

export async function openChat(page: Page, name: string, as = 'owner') {
  await signIn(page, as)
  await row(page, name).click()
  await expect(message(page)).toBeVisible()
}

/** The list stands beside the chat on a tablet and under it on a phone. */
export const backToList = (page: Page) => page.getByRole('button', { name: 'Back' }).click()

/** What has arrived at an endpoint, oldest first. */
export const requestsTo = async (service: Service, name: string) =>
  (await service.dev('/dev/requests')).filter(({ path }) => path.endsWith(`/${name}.json`))
