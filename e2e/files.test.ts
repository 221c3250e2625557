/*
 * Drives attachments through a real browser: choosing from the library, uploading, pasting,
 * viewing, copying, saving and sharing, along with canned messages, the call sheet and the picture
 * viewer. Each test opens a chat, acts mostly through buttons found by their accessible names, and
 * checks what the page shows, in places also the clipboard, a download or the requests that
 * reached the service. Failures are arranged either in the service, with a fault, or in the
 * browser, with a route. The `page` fixture resets the sample data first, so no test may rely on
 * what another one attached.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import {
  button,
  downloadBy,
  expect,
  expectAccessible,
  expectText,
  expectToast,
  hold,
  message,
  onTabletToo,
  openChat,
  pickFile,
  press,
  pressInSheet,
  requestsTo,
  sampleFile,
  test,
} from './fixtures'

// Some tests read the clipboard back to see what the app copied, which the browser could refuse
// without these permissions.
test.use({ permissions: ['notifications', 'clipboard-read', 'clipboard-write'] })

/**
 * What follows depends on `title`: the upload to the library asks for a file name first, while
 * "Take Photo" attaches the picture straight away.
 */
async function addMedia(page: Page, title: string, file: string) {
  await press(page, 'Media Library')
  await press(page, 'Add Media')
  await pickFile(page, title, sampleFile(file))
}

test('a library file is attached, shown as chosen and removed again', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await press(page, 'Media Library')
  await press(page, 'parking-map.png')
  await expect(button(page, 'Remove parking-map.png')).toBeVisible()

  await press(page, 'Media Library')
  // The pressed state marks a file that is already attached, and pressing the same button again
  // takes it off.
  await expect(button(page, 'parking-map.png')).toHaveAttribute('aria-pressed', 'true')
  await expectAccessible(page)
  await press(page, 'parking-map.png')
  await expect(button(page, 'Remove parking-map.png')).toBeHidden()
})

test('a failed upload keeps the typed name, and can be tried again', async ({ page, service }) => {
  await openChat(page, 'Ines Halvard')
  await addMedia(page, 'Upload File to Media Library', 'report.pdf')
  const name = page.getByPlaceholder('File Name')
  await expect(name).toHaveValue('report.pdf')
  await name.fill('')
  await expect(button(page, 'Upload')).toBeDisabled()
  await name.fill('Q1 & Q2')

  // Set just before the first attempt. The retry below is expected to succeed without another call
  // here, so the fault has to be spent by one request.
  await service.dev('/dev/fault', { path: '/mossgate/uploadMediaFile.json', status: 500 })
  await press(page, 'Upload')
  await expectText(page, 'didn’t confirm this file')
  await press(page, 'Ok')
  await expect(name).toHaveValue('Q1 & Q2')
  await press(page, 'Upload')
  // The form goes away only once the upload has succeeded, so waiting for this ensures that the
  // retry is among the requests read next.
  await expect(name).toBeHidden()

  // The last request is the retry. The name travels in the query, where an unescaped ampersand
  // would cut `Q1 & Q2` off after `Q1 `, so this also checks the encoding.
  const upload = (await requestsTo(service, 'uploadMediaFile')).at(-1)
  expect(upload?.query).toMatchObject({ fileDisplayName: 'Q1 & Q2', description: '' })
  await press(page, 'Media Library')
  // Uploading to the library must not attach the file to the open message as well.
  await expect(button(page, 'report.pdf')).toHaveAttribute('aria-pressed', 'false')
})

test('a photo from the camera and a pasted picture are attached to the message', async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await addMedia(page, 'Take Photo', 'poodle.jpg')
  await expect(button(page, 'Remove poodle.jpg')).toBeVisible()

  // Arguments of `evaluate` are serialised on their way to the page, so the bytes go over as a
  // plain array of numbers and become a `Uint8Array` again there.
  const picture = [...(await readFile(sampleFile('parking-map.png')))]
  await message(page).evaluate((field, bytes) => {
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File([new Uint8Array(bytes)], 'pasted.png', { type: 'image/png' }))
    // The event has to bubble to reach a listener above the field, and be cancelable so that the
    // app can stop the browser's own paste.
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, picture)
  await expect(button(page, 'Remove pasted.png')).toBeVisible()

  await press(page, 'Remove poodle.jpg')
  await expect(page.getByRole('button', { name: /^Remove / })).toHaveCount(1)
})

test('a customer’s picture is viewed, copied and saved from its message', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  const tile = button(page, 'Open image').last()
  await tile.click()
  await expect(page.getByRole('img', { name: 'Picture' })).toBeVisible()
  await press(page, 'More')
  await pressInSheet(page, 'Copy Image')
  await expectToast(page, 'Copied')
  // The same picture is saved below under a `.jpg` name, yet it has to be PNG on the clipboard,
  // the picture type that browsers accept for writing.
  expect(await page.evaluate(async () => (await navigator.clipboard.read())[0]?.types)).toEqual(['image/png'])

  await hold(tile)
  const saved = await downloadBy(page, () => pressInSheet(page, 'Save'))
  expect(saved.name).toMatch(/^\d+\.jpg$/)
  await expectToast(page, 'Attachment saved.')
})

test('the attachments screen opens and shares a PDF, and never opens an error page in its place', async ({ page }) => {
  await openChat(page, 'Beatrix Lindqvist')
  await press(page, 'Attachments')
  await expect(page.getByRole('heading', { name: 'Attachments' })).toBeVisible()
  const tile = button(page, 'Open PDF').first()
  await expectAccessible(page)

  await hold(tile)
  // With an array, `toHaveText` checks number and order too: exactly three buttons, the first with
  // any text at all.
  await expect(page.getByRole('dialog').getByRole('button')).toHaveText([/./, /Save/, /Share/])
  const shared = await downloadBy(page, () => pressInSheet(page, 'Share'))
  expect(shared.bytes.equals(await readFile(sampleFile('report.pdf')))).toBe(true)

  // The reply has the default status 200, so the app can't recognise the error page by its status.
  // `times: 1` spoils one request only, and the second tap below gets the real PDF.
  await page.route(
    '**/files/report.pdf',
    (route) => route.fulfill({ contentType: 'text/html', body: '<h1>Oops</h1>' }),
    {
      times: 1,
    },
  )
  await tile.click()
  await expectToast(page, 'Something went wrong')

  // The wait for the popup has to start before the tap, or the event could pass unnoticed.
  await Promise.all([page.waitForEvent('popup'), tile.click()])
})

test('the attachments screen shows a failure, and not an empty list', async ({ page, service }) => {
  await openChat(page, 'Owen Tarrick')
  await service.dev('/dev/fault', { path: '/mossgate/getAttachmentURLsForPhone.json', status: 500 })
  await press(page, 'Attachments')
  // Pressing the button is itself the check that the failure is shown, as the click waits for it.
  // Only after the retry may the screen say that there is nothing.
  await press(page, 'Try Again')
  await expect(page.getByText('No attachments yet')).toBeVisible()
})

test('canned messages are searched from two letters on, and the search is kept', async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await press(page, 'Message Templates')
  const sheet = page.getByRole('dialog', { name: 'Message Templates' })
  const search = sheet.getByRole('searchbox')
  // One letter must not filter yet: "Directions" has no "w" and still stays. The two letters "HO"
  // then find "Office hours", whatever their case.
  await search.fill('w')
  await expect(sheet.getByText('Directions')).toBeVisible()
  await expectAccessible(page)
  await search.fill('HO')
  await expect(sheet.getByText('Directions')).toBeHidden()
  await sheet.getByText('Office hours').click()
  await expect(message(page)).toHaveValue('We are open on weekdays from 9 to 5, and on Saturdays from 9 to 1.')

  await press(page, 'Message Templates')
  await expect(search).toHaveValue('HO')
})

test('a number is called with digits only, and copied in its displayed format', async ({ page }) => {
  // An init script runs only in documents loaded after it is added, so it comes before the chat is
  // opened. It records the address instead of handing it to another program.
  await page.addInitScript(() => {
    window.open = (address) => {
      sessionStorage.opened = String(address)
      return null
    }
  })
  await openChat(page, 'Ines Halvard')
  await press(page, 'Call (555) 010-2213')
  await pressInSheet(page, 'Skype')
  await expect.poll(() => page.evaluate(() => sessionStorage.opened)).toBe('skype:5550102213?call')

  await pressInSheet(page, 'Copy')
  await expectToast(page, 'Copied')
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('(555) 010-2213')
})

test('a library with hundreds of files renders only the visible ones', async ({ page }) => {
  // The entries have an id and no name, with ids from 1 to 600.
  const mediaFilesList = Array.from({ length: 600 }, (_, place) => ({ mediaFileId: place + 1 }))
  await page.route(/media\w*list/i, (route) => route.fulfill({ json: { status: 'success', mediaFilesList } }))
  await openChat(page, 'Ines Halvard')
  await press(page, 'Media Library')
  await expect(button(page, 'File 1')).toBeInViewport()
  // `count()` doesn't wait, so the check above first makes sure that the list has been drawn.
  expect(await page.getByRole('button', { name: /^File \d+$/ }).count()).toBeLessThan(100)
})

test('a swipe in the viewer shows the next picture, or moves the picture if it is zoomed in', async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  for (const place of [0, 1]) {
    await press(page, 'Media Library')
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /\.(jpg|png)$/ })
      .nth(place)
      .click()
    // Waiting for the count, 1 and then 2, makes sure that one picture is attached before the
    // library is opened for the next.
    await expect(page.getByRole('button', { name: /^Remove / })).toHaveCount(place + 1)
  }
  await press(page, 'Send')
  // The recording button shows again once the message has left the field. Without this wait,
  // `last()` could find a picture of an earlier message.
  await expect(button(page, 'Record voice note')).toBeVisible()
  await button(page, 'Open image').last().click()
  const picture = page.getByRole('img', { name: 'Picture' })
  const width = async () => Math.round((await picture.boundingBox())?.width ?? 0)
  const swipeBy = async (way: number) => {
    await page.mouse.move(195, 400)
    await page.mouse.down()
    await page.mouse.move(195 + way, 400, { steps: 3 })
    await page.mouse.up()
  }
  await expect(page.getByText('2 / 2')).toBeVisible()
  // Hovering waits until the button is visible and has stopped moving, so the swipe doesn't start
  // while the viewer is still opening.
  await button(page, 'Previous').hover()
  await swipeBy(150)
  await expect(page.getByText('1 / 2')).toBeVisible()

  await page.mouse.dblclick(195, 400)
  // The box is measured as drawn, zoom included: a picture 390 wide becomes 975.
  await expect.poll(width).toBe(390 * 2.5)
  // `NaN` is never less than a number, so a missing picture can't pass for one that has moved.
  const left = async () => (await picture.boundingBox())?.x ?? NaN
  const before = await left()
  // Without zoom, a swipe to the left would lead on to "2 / 2". Here it must lower the picture's
  // left edge and leave the counter at "1 / 2".
  await swipeBy(-150)
  await expect.poll(left).toBeLessThan(before)
  await expect(page.getByText('1 / 2')).toBeVisible()
})
