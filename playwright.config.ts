import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

export default defineConfig({
  testDir: 'tests/e2e',
  outputDir: 'test-results/browser',
  globalSetup: './tests/e2e/prepare.ts',
  // Each worker runs a browser and a site server with its database.
  workers: '50%',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // A browser can crash by itself.
  retries: 1,
  // Generous: a small or busy machine is slow, not broken.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  use: {
    locale: 'en-GB',
    timezoneId: 'Asia/Kolkata',
    permissions: ['microphone', 'camera'],
    launchOptions: {
      executablePath: findChromium(),
      args: ['--disable-quic', '--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream'],
    },
    screenshot: 'only-on-failure',
    trace: { mode: 'retain-on-failure', screenshots: false },
  },
  projects: [
    { name: 'desktop', use: { viewport: { width: 1440, height: 900 } } },
    { name: 'phone', use: { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true } },
  ],
})
