import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The one without windows starts a page in half the time.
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

/** The browser of the tests: the one named in CHROMIUM, else the first found on this machine. */
export function findChromium() {
  const onPath = names.flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name)))
  return process.env.CHROMIUM || [...onPath, ...usualPlaces].find((file) => existsSync(file))
}
