/*
 * Runs a server of its own on the year's records and a hosted one on an empty place of its own,
 * and lets the first send its logs to the second. A class submits before and during the transfer,
 * which shows what the transfer costs the pupils and whether either server's memory keeps growing.
 * A second transfer then checks that nothing was lost or sent twice.
 */
import { execFileSync } from 'node:child_process'
import { setTimeout } from 'node:timers/promises'
import type { SyncResult } from '@records/sync'
import { readSettings } from '../../server/settings'
import { startHostedTwin, writeDemoSchoolFile } from '../e2e/between-machines/hosted-twin'
import { SERVER } from '../e2e/set-up/new-school'
import { signedInCalls } from '../e2e/site-calls'
import { startSiteServer } from '../e2e/site-server'
import { withOwnSchema } from '../server/test-server'
import { found } from './results'
import { percentile } from './timing'
import { signInClass } from './year/class'
import { expect, test } from './year/year'

// Other settings mean another year: this one is not the same afterwards, and its server is started here.
test.use({ serverSettings: { SITE_ROLE: 'own' }, baseURL: '' })

/**
 * `rss=` leaves out the heading, so the output is a bare number of kilobytes, which `Number` reads
 * despite the spaces around it.
 */
const megabytesOf = (pid?: number) => Number(execFileSync('ps', ['-o', 'rss=', '-p', `${pid}`])) / 1024

test('A year of records travels to the hosted server while a class submits', async ({ year }) => {
  test.setTimeout(30 * 60_000)
  const { settings, removeSchema } = await withOwnSchema(readSettings())
  const hosted = await startHostedTwin({ DATABASE_URL: settings.databaseUrl })
  const own = await startSiteServer(
    SERVER,
    { ...year.settings, HOSTED_SERVER_URL: hosted.address },
    ({ DATA_FOLDER }) => writeDemoSchoolFile(DATA_FOLDER),
  )
  const incharge = await signedInCalls(own.address, 'incharge')
  const { pupils, submitAll } = await signInClass(own.address)
  const sync = async () => (await incharge.call('patch', 'sync-database', null, {})) as unknown as SyncResult
  const alone = []
  while (alone.length < 9) alone.push(await submitAll())

  const start = performance.now()
  let isDone = false
  const run = sync().finally(() => (isDone = true))
  const samples = []
  // The comma first waits two seconds and then reads `isDone` afresh, so no sample begins once the
  // transfer is known to be over.
  while (!(await setTimeout(2000), isDone)) {
    samples.push({ submit: await submitAll(), own: megabytesOf(own.pid()), hosted: megabytesOf(hosted.pid()) })
  }
  const logs = (await run).LocalToWeb['user-logs']
  found(`${logs} logs in ${((performance.now() - start) / 1000).toFixed(0)} s`)
  expect(logs).toBeGreaterThan(500_000)

  const [before, meanwhile] = [
    percentile(50, alone),
    percentile(
      50,
      samples.map(({ submit }) => submit),
    ),
  ]
  found(`60 Submits in ${before.toFixed(0)} ms before, ${meanwhile.toFixed(0)} ms meanwhile (aim: three times)`)
  expect.soft(meanwhile).toBeLessThan(3 * before)

  // The first quarter is left out, as memory still rises while a server warms up. Of 20 samples,
  // numbers 6 to 10 are compared with 16 to 20.
  const quarter = Math.ceil(samples.length / 4)
  for (const side of ['own', 'hosted'] as const) {
    const sizes = samples.map((sample) => sample[side])
    const [early, late] = [percentile(50, sizes.slice(quarter, 2 * quarter)), percentile(50, sizes.slice(-quarter))]
    found(`the ${side} server takes ${early.toFixed(0)} MB in the second quarter, ${late.toFixed(0)} MB in the last`)
    expect.soft(late).toBeLessThan(1.2 * early)
  }

  // Only what was submitted during the first transfer should be left for this one: 20 samples of
  // 60 pupils make 1,200 logs.
  expect(await sync()).toEqual({ LocalToWeb: { 'user-logs': samples.length * pupils.length }, WebToLocal: {} })
  for (const { close } of [incharge, ...pupils]) close()
  await Promise.all([own.stop(), hosted.stop()])
  await removeSchema()
})
