/*
 * Provides filled demo schools and a running server as Playwright fixtures. `filledBy` turns a
 * fill function into a fixture: it prepares a folder and a schema, adds the demo schools, times
 * the fill and hands over settings that lead a server to the same data. `serverProcess` starts the
 * built server on the one-year school, and `server` passes on its address. All have worker scope,
 * so a worker fills each school at most once.
 */
import { rm } from 'node:fs/promises'
import { openSiteServer } from '../../../server/access/site-server'
import type { Database } from '../../../server/database/connection'
import { addDemoSchools } from '../../../server/demo/add-demo-schools'
import { readSettings } from '../../../server/settings'
import { newDataFolder } from '../../data-folder'
import { test as base } from '../../e2e/school'
import { startSiteServer } from '../../e2e/site-server'
import { withOwnSchema } from '../../server/test-server'
import { fillYears } from './fill-year'

export { expect } from '@playwright/test'

interface School {
  /** Where it lies, as a server is told. */
  settings: Record<string, string>
  /** How long it took to fill. */
  seconds: number
}

interface Years {
  year: School
  fiveYears: School
  serverProcess: Awaited<ReturnType<typeof startSiteServer>>
}

/** The demo school and what this adds: embedded, or on the PostgreSQL of DATABASE_URL. */
export const filledBy =
  (fill: (database: Database) => Promise<void>) =>
  async (
    { serverSettings }: { serverSettings: Record<string, string> },
    use: (school: School) => Promise<void>,
  ): Promise<void> => {
    const dataFolder = await newDataFolder()
    // Later spreads win: neither the environment nor the server settings can switch the demo off
    // or move the data folder.
    const asked = readSettings({ ...process.env, ...serverSettings, DEMO: 'yes', DATA_FOLDER: dataFolder })
    const { settings, removeSchema } = await withOwnSchema(asked)
    const { database, presence } = await openSiteServer(settings)
    await addDemoSchools(database, settings)
    // The clock starts after the demo schools are in, so `seconds` covers the fill alone.
    const start = performance.now()
    await fill(database)
    const seconds = (performance.now() - start) / 1000
    // This process lets go of the database before `use`, because a server is about to open the
    // same one.
    presence.stop()
    await database.close()

    await use({
      settings: { ...serverSettings, DATA_FOLDER: dataFolder, DATABASE_URL: settings.databaseUrl },
      seconds,
    })
    // Runs as teardown. Playwright ends `serverProcess`, which depends on `year`, before it comes
    // here, so that server no longer needs the schema or folder.
    await removeSchema()
    await rm(dataFolder, { recursive: true })
  }

const schoolAfter = (years: number) => filledBy((database) => fillYears(database, years))

/** Its `server` has a year of records, which all benches share. */
export const test = base.extend<object, Years>({
  year: [schoolAfter(1), { scope: 'worker', timeout: 300_000 }],
  fiveYears: [schoolAfter(5), { scope: 'worker', timeout: 900_000 }],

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
