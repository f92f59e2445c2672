import { rm } from 'node:fs/promises'
import { openSiteServer } from '../../../server/access/site-server'
import { addDemoSchools } from '../../../server/demo/add-demo-schools'
import { readSettings } from '../../../server/settings'
import { newDataFolder } from '../../data-folder'
import { test as base } from '../../e2e/school'
import { startSiteServer } from '../../e2e/site-server'
import { withOwnSchema } from '../../server/test-server'
import { fillYears } from './fill-year'

export { expect } from '@playwright/test'

interface Year {
  year: Awaited<ReturnType<typeof schoolAfter>>
  serverProcess: Awaited<ReturnType<typeof startSiteServer>>
}

/**
 * The demo school with so many years of records, embedded or on the PostgreSQL of DATABASE_URL: where it lies, as
 * `settings` of a server, and how long it took to fill.
 */
export async function schoolAfter(years: number, serverSettings: Record<string, string>) {
  const dataFolder = await newDataFolder()
  const asked = readSettings({ ...process.env, ...serverSettings, DEMO: 'yes', DATA_FOLDER: dataFolder })
  const { settings, removeSchema } = await withOwnSchema(asked)
  const { database, presence } = await openSiteServer(settings)
  await addDemoSchools(database, settings)
  const start = performance.now()
  await fillYears(database, years)
  const seconds = (performance.now() - start) / 1000
  presence.stop()
  await database.close()
  return {
    settings: { ...serverSettings, DATA_FOLDER: dataFolder, DATABASE_URL: settings.databaseUrl },
    seconds,
    async remove() {
      await removeSchema()
      await rm(dataFolder, { recursive: true })
    },
  }
}

/** Its `server` has a year of records, which all benches share. */
export const test = base.extend<object, Year>({
  year: [
    async ({ serverSettings }, use) => {
      const year = await schoolAfter(1, serverSettings)
      await use(year)
      await year.remove()
    },
    { scope: 'worker', timeout: 300_000 },
  ],

  serverProcess: [
    async ({ year }, use) => {
      const started = await startSiteServer('node dist/server/main.js', year.settings)
      await use(started)
      await started.stop()
    },
    { scope: 'worker', timeout: 120_000 },
  ],

  server: [({ serverProcess }, use) => use(serverProcess.address), { scope: 'worker' }],
})
