import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// In order of preference: the headless shell starts a page in half the time of a full browser.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]

/** The browser for the tests: the path in CHROMIUM, or by default the first browser found on this machine */
export function findChromium() {
  const onPath = names.flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name)))
  return process.env.CHROMIUM || [...onPath, ...usualPlaces].find((file) => existsSync(file))
}
