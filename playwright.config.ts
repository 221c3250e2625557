import { defineConfig } from '@playwright/test'
import { timeZone } from './local-service/testing'
import { findChromium } from './scripts/chromium.mjs'

// The tests themselves need the same day and year as the browser and the service.
process.env.TZ = timeZone

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.test.ts',
  globalSetup: './scripts/build-web.mjs',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: Number(process.env.WORKERS) || 4,
  timeout: 120_000,
  expect: { timeout: 15_000 },
  use: {
    hasTouch: true,
    isMobile: true,
    // Otherwise the app asks for this permission in a sheet that covers the screen.
    permissions: ['notifications'],
    locale: 'en-US',
    timezoneId: timeZone,
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream'],
    },
  },
  projects: [
    { name: 'phone', use: { viewport: { width: 390, height: 844 } } },
    { name: 'tablet', grep: /@tablet/, use: { viewport: { width: 1180, height: 820 } } },
  ],
})
