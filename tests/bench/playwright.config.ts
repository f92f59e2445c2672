import { defineConfig } from '@playwright/test'
import everywhere from '../../playwright.config.ts'

/** "npm run bench": every file of this folder measures one thing after the other, with nothing beside it. */
export default defineConfig({
  ...everywhere,
  testDir: '.',
  testMatch: '**/*.bench.ts',
  globalSetup: '../e2e/prepare.ts',
  // A trace is taken inside the page, and would be measured with it.
  use: { ...everywhere.use, trace: 'off' },
  workers: 1,
  projects: undefined,
  reporter: './results.ts',
})
