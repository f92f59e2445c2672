import { test as base, type Page } from '@playwright/test'
import { readSettings } from '../../../server/settings'
import { withOwnSchema } from '../../server/test-server'
import { type Hands, handsOf } from '../exercises/hands'
import { command, SERVER, writeSchoolFile } from '../set-up/new-school'
import { startSiteServer } from '../site-server'

const DESKTOP = { viewport: { width: 1440, height: 900 }, isMobile: false, hasTouch: false }

/**
 * A server before its first set-up, with the school's file and product at hand: embedded, or on the PostgreSQL of
 * TEST_DATABASE_URL. Each person has a browser: two on desktops, and the learners the project's own.
 */
export const test = base.extend<{ office: Page; teacher: Hands; learner: Hands }>({
  baseURL: [
    // oxlint-disable-next-line no-empty-pattern -- how a fixture says that it needs no other
    async ({}, use) => {
      const { settings, removeSchema } = await withOwnSchema(
        readSettings({ DATABASE_URL: process.env.TEST_DATABASE_URL }),
      )
      const empty = { DEMO: 'no', DATABASE_URL: settings.databaseUrl }
      const { address, stop } = await startSiteServer(SERVER, empty, async (all) => {
        await writeSchoolFile(all.DATA_FOLDER)
        await command(all, 'demo-package')
      })
      await use(address)
      await stop()
      await removeSchema()
    },
    { scope: 'test', timeout: 120_000 },
  ],

  async office({ browser, baseURL }, use) {
    const page = await browser.newPage({ ...DESKTOP, baseURL })
    await use(page)
    await page.close()
  },

  async teacher({ browser, baseURL }, use) {
    const page = await browser.newPage({ ...DESKTOP, baseURL })
    await use(handsOf(page, false))
    await page.close()
  },

  learner: ({ page, hasTouch }, use) => use(handsOf(page, hasTouch)),
})
