// Compares the app with a bare one, and a large account with a small one. The times depend on the machine, so only the
// ratios count.
import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Browser, type Request } from '@playwright/test'
import { press, signIn } from '../e2e/fixtures'
import { signInUser } from '../local-service/testClient'
import { startService } from '../local-service/testing'
import { findChromium } from '../scripts/chromium.mjs'
import { giveUp, run } from '../scripts/prepare.mjs'
import { places, sizes } from './large'
import {
  announceFrames,
  becomesQuiet,
  keepNoReplies,
  memoryOf,
  scroll,
  timeToPaint,
  watchScroll,
  workFor,
  workOf,
  type Side,
} from './page'

/** The last two messages of the topmost conversation. The conversation list shows only the last one. */
const [lastButOne, last] = ['Is the office open tomorrow?', 'And is my appointment still at three?']

async function main() {
  const bareFolder = await buildBare()
  const browser = await chromium.launch({ executablePath: findChromium() })
  await compareWithBare(browser, bareFolder)
  await compareSizes(browser)
  await browser.close()
  await compareMemory()
  console.log(missed ? `\nGoals missed: ${missed}` : '\nAll goals met')
}

/** Compares the app with the bare one, which shows the same data. */
async function compareWithBare(browser: Browser, bareFolder: string) {
  const app = await openSide(browser)
  const bare = await openSide(browser, { QUILLORY_WEB_DIR: bareFolder })
  const sides = [app, bare]
  await enterApp(app)
  const { tokenId } = await signInUser(bare.service.url, 'owner')
  await bare.page.addInitScript((token) => localStorage.setItem('token', token), tokenId)

  const form = await openSide(browser)
  await openLargestForm(form)

  const compare = async (
    what: string,
    goal: number,
    rounds: number,
    measure: (side: Side) => Promise<number>,
    pair = sides,
  ) => printRatio(what, goal, await inTurns(pair, rounds, measure), ms)

  const compareScrolling = async (what: string, rate: number) => {
    await compare(`work for 1,000 px of ${what}`, 1.15, 5, workOfScroll)
    const [ours = [], theirs = []] = await inTurns(sides, 5, (side) => watchScroll(side, 12_000))
    const [late, bareLate] = [sum(ours.map((scroll) => scroll.late)), sum(theirs.map((scroll) => scroll.late))]
    const [blank, bareBlank] = [sum(ours.map((scroll) => scroll.blank)), sum(theirs.map((scroll) => scroll.blank))]
    // With a slowed processor, both apps have late frames, and which one has more is chance. So they have no goal.
    print(
      '  late frames, in 5 scrolls',
      [late, bareLate, '', rate === 1 ? 'no more' : ''],
      rate === 1 && late > bareLate,
    )
    print('  frames with an empty place', [blank, bareBlank, '', 'none'], blank > 0)
  }

  for (const rate of [1, 4]) {
    const title = rate === 1 ? 'At full speed' : `With the processor slowed ${rate} times`
    print(`\n${title}`, ['app', 'bare', 'ratio', 'goal'])
    for (const { devtools } of [...sides, form]) await devtools.send('Emulation.setCPUThrottlingRate', { rate })

    for (const side of sides) await fill(side, { conversations: 60, messages: 50 })
    for (const side of sides) await start(side)
    await compare('signed-in start to the first conversation', 1.25, 9, start)
    if (rate === 1) printRatio('  its script, gzipped', 1.3, await inTurns(sides, 1, scriptSize), kb)
    await compare('tap to the last bubble of 50 messages', 1.25, 7, startAndOpenChat)

    for (const side of sides) await fill(side, { conversations: 10_000, messages: 5000 })
    for (const side of sides) await start(side)
    await compareScrolling('10,000 conversations', rate)
    await compare('tap to the last bubble of 5,000 messages', 1.25, 7, startAndOpenChat)
    await compare('live frame to bubble', 1.25, 15, receive)
    for (const { page } of sides) await page.getByPlaceholder('Type a message or paste an image').focus()
    await compare('key press to paint, in the composer', 1.5, 30, pressKey)
    await compare('key press to paint, in the largest form', 1.5, 30, pressKey, [form, bare])

    for (const side of sides) await openManyContacts(side)
    await compareScrolling('10,000 contacts', rate)
  }
  for (const side of [...sides, form]) await side.close()
}

/** Compares the app in a large account with the app in a small one. */
async function compareSizes(browser: Browser) {
  const pair = [await openSide(browser), await openSide(browser)]
  const [large] = pair
  for (const side of pair) {
    await side.service.dev('/dev/reset', side === large ? sizes.large : sizes.small)
    await enterApp(side)
  }
  print('\nMain-thread work, at full speed', ['large', 'small', 'ratio', 'goal'])
  for (const { what, goal, approach, visit, request } of places) {
    for (const side of pair) {
      await side.page.goto('/')
      await approach?.(side, side === large)
    }
    const measure = async (side: Side) => {
      let work = 0
      await visit(side.page, async (act) => (work += await workFor(side, act)))
      return work
    }
    // Don't count the first visit, which also loads the screen's script.
    await inTurns(pair, 1, measure)
    printRatio(what, goal, await inTurns(pair, 7, measure), ms)
    if (!request) continue
    const reading = await inTurns(pair, 5, async (side) => {
      const sent = side.page.waitForRequest(request)
      await visit(side.page, (act) => act())
      return workOfReading(side, await sent)
    })
    print(
      '  reading the reply alone',
      reading.map((values) => ms(median(values))),
    )
  }
  for (const side of pair) await side.close()
}

/** Repeats a request of the page and parses the reply, without using it. */
async function workOfReading(side: Side, sent: Request) {
  const { authorization = '' } = await sent.allHeaders()
  const read = async ({ url, authorization }: { url: string; authorization: string }) => {
    const reply = await fetch(url, { headers: { authorization, 'Content-Type': 'application/json' } })
    await reply.json()
  }
  return workFor(side, () => side.page.evaluate(read, { url: sent.url(), authorization }))
}

async function compareMemory() {
  // Without compiled code, whose size depends on how often each function has run
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--js-flags=--jitless'] })
  const side = await openSide(browser)
  await enterApp(side)
  await fill(side)
  const [before = NaN, after = NaN] = await memoryOfChats(side)
  const growth = (after / before - 1) * 100
  print('\nMemory after chats were opened and left', ['40 chats', '20 chats', 'growth', 'goal'])
  print('in use', [mb(after), mb(before), `${growth.toFixed(1)} %`, '2 %'], growth > 2)
  await side.close()
  await browser.close()
}

/** Measures the sides in turns, so that other programs on the machine slow both of them equally. */
async function inTurns<T>(sides: Side[], rounds: number, measure: (side: Side) => Promise<T>) {
  const results = sides.map((): T[] => [])
  for (let round = 0; round < rounds; round++) {
    for (const [index, side] of sides.entries()) results[index]?.push(await measure(side))
  }
  return results
}

/** Builds the bare app. Resolves to its folder, which the local service can serve instead of dist-web/. */
async function buildBare() {
  const folder = join(__dirname, '../.cache/bench')
  const script = join(folder, 'bare.js')
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  const { ok, output } = await run(
    `npx expo export:embed --platform web --dev false --entry-file bench/bare.tsx --bundle-output "${script}"`,
  )
  if (!ok) giveUp(output)
  // Add a hash to the name, so that the service compresses the script and lets the browser cache it, as with the app.
  const name = `bare.${createHash('md5').update(readFileSync(script)).digest('hex')}.js`
  renameSync(script, join(folder, name))
  const page = readFileSync(join(__dirname, '../dist-web/index.html'), 'utf8')
  writeFileSync(
    join(folder, 'index.html'),
    page.replace(/<script src.*<\/script>/, `<script src="/${name}" defer></script>`),
  )
  return folder
}

async function openSide(browser: Browser, env?: Record<string, string>): Promise<Side> {
  const service = await startService({ env })
  const viewport = { width: 390, height: 844 }
  const context = await browser.newContext({
    baseURL: service.url,
    viewport,
    hasTouch: true,
    isMobile: true,
    permissions: ['notifications'],
  })
  // tsx wraps functions in calls of `__name`, also those that run in the page, where it doesn't exist.
  await context.addInitScript('globalThis.__name = (value) => value')
  await context.addInitScript(announceFrames)
  const page = await context.newPage()
  await keepNoReplies(page)
  const devtools = await context.newCDPSession(page)
  // Measure processor time instead of elapsed time, which other programs on the machine would change.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const requests = new Set<Request>()
  page.on('request', (request) => requests.add(request))
  for (const event of ['requestfinished', 'requestfailed'] as const)
    page.on(event as 'requestfinished', (request) => requests.delete(request))
  const close = async () => {
    await context.close()
    await service.stop()
  }
  return { page, devtools, service, customer: '', requests, close }
}

async function enterApp({ page }: Side) {
  await signIn(page, 'owner')
  await page.getByPlaceholder('Password').waitFor({ state: 'detached' })
}

async function fill(side: Side, size?: { conversations: number; messages: number }) {
  const { url, dev } = side.service
  await dev('/dev/reset', size)
  const owner = await signInUser(url, 'owner')
  side.customer = (await owner.get('getCustomerConversations')).data.customerConversations[0]?.customerPhoneNumber ?? ''
  for (const text of [lastButOne, last]) await dev('/dev/incoming', { from: side.customer, text })
}

const start = ({ page }: Side) => timeToPaint(page, () => page.goto('/', { waitUntil: 'commit' }), { text: last })

/** The gzipped size of the scripts that the page loads before it shows the first conversation */
async function scriptSize(side: Side) {
  const shownAt = await start(side)
  const addresses = await side.page.evaluate(
    (until) => performance.getEntriesByType('resource').flatMap((entry) => (entry.startTime < until ? entry.name : [])),
    shownAt,
  )
  const scripts = addresses.filter((address) => address.endsWith('.js'))
  const sizes = scripts.map(async (address) => gzipSync(await (await fetch(address)).arrayBuffer()).length)
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
}

async function startAndOpenChat(side: Side) {
  await start(side)
  // Wait until the scripts of the other screens are loaded, as they would be when a user taps, and until the list has
  // fetched what it missed before the live connection was open.
  await becomesQuiet(side)
  const row = side.page.getByText(last).first()
  return timeToPaint(side.page, () => row.click(), { since: 'click', text: lastButOne })
}

let received = 0

function receive({ page, service, customer }: Side) {
  const text = `Text ${++received} of the live channel`
  return timeToPaint(page, () => service.dev('/dev/incoming', { from: customer, text }), { since: 'frame', text })
}

const pressKey = ({ page }: Side) => timeToPaint(page, () => page.keyboard.press('a'), { since: 'keydown' })

const ENTRIES = 12

/** Opens a campaign with twelve expanded entries of three messages each, and focuses its first message. */
async function openLargestForm({ page }: Side) {
  const messages = ['WEEK_DAYS', 'SAT', 'SUN'].flatMap((days) => [
    [`SEND_ON_${days}`, 'true'],
    [`SEND_ON_${days.replace('_DAYS', '')}_TEXT`, 'Thank you for asking. When may we call you?'],
  ])
  const entries = Array.from({ length: ENTRIES }, () => ({ TAG_ID: '1', ...Object.fromEntries(messages) }))
  await page.route(/generic\/getCampaignInfo/, async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, messageDetails: entries } } })
  })
  await signIn(page, 'owner')
  await page.getByRole('tab', { name: 'Campaigns', exact: true }).click()
  await page.getByRole('switch', { name: /Status$/ }).waitFor()
  await page.getByRole('button', { name: 'Profile' }).locator('xpath=following::button[1]').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Speed to Lead', exact: true }).click()
  for (let entry = 2; entry <= ENTRIES; entry++)
    await page
      .getByRole('group', { name: `Entry ${entry}`, exact: true })
      .getByRole('button')
      .first()
      .click()
  const slots = page.getByPlaceholder('Write your message...')
  await slots.nth(3 * ENTRIES - 1).waitFor()
  await slots.first().focus()
}

async function openManyContacts({ page, service }: Side) {
  await service.dev('/dev/reset', { contacts: 10_000 })
  await page.goto('/')
  await page.getByRole('tab', { name: 'Contacts' }).click()
  await page
    .getByText(/^\(?555/)
    .filter({ visible: true })
    .first()
    .waitFor()
}

async function workOfScroll(side: Side) {
  const before = await workOf(side)
  await scroll(side, 20_000)
  return ((await workOf(side)) - before) / 20
}

/** The memory in use after opening and leaving a chat 20 times, and after 20 more times */
async function memoryOfChats(side: Side) {
  const { page } = side
  const visit = async () => {
    await page.getByText(last).first().click()
    await page.getByText(lastButOne).waitFor()
    await press(page, 'Back')
    await page.getByText(lastButOne).waitFor({ state: 'detached' })
  }
  await start(side)
  for (let visits = 0; visits < 20; visits++) await visit()
  const before = await memoryOf(side)
  for (let visits = 0; visits < 20; visits++) await visit()
  return [before, await memoryOf(side)]
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1] ?? NaN

const ms = (value: number) => `${value.toFixed(1)} ms`
const kb = (bytes: number) => `${(bytes / 1024).toFixed()} KB`
const mb = (bytes: number) => `${(bytes / 2 ** 20).toFixed(1)} MB`

let missed = 0

function print(what: string, cells: (string | number)[], isMissed = false) {
  if (isMissed) missed++
  console.log(what.padEnd(48) + cells.map((cell) => String(cell).padStart(12)).join('') + (isMissed ? '  MISSED' : ''))
}

function printRatio(what: string, goal: number, results: number[][], inUnits: (value: number) => string) {
  const [ours = NaN, theirs = NaN] = results.map(median)
  const ratio = ours / theirs
  print(what, [inUnits(ours), inUnits(theirs), `${ratio.toFixed(2)} ×`, `${goal} ×`], !(ratio <= goal))
}

void main()
