/*
 * Checks that a school's everyday calls read no more rows when 300 copies of it share the
 * database. One server is measured alone, then the copies are added to its own database, and it is
 * measured again. `measure` takes the difference of the database's read counters around a fixed
 * set of calls, so nothing else may use that database meanwhile.
 */
import { setTimeout } from 'node:timers/promises'
import type { Database } from '../../server/database/connection'
import { raw, sql } from '../../server/database/sql'
import { readSettings } from '../../server/settings'
import { signedInCalls } from '../e2e/site-calls'
import { serve } from '../server/test-server'
import { found } from './results'
import { timed } from './timing'
import { addCopies } from './year/many-schools'
import { ask, everyReport, type Report, schoolWideFigures } from './year/reports'
import { expect, test } from './year/year'

const COPIES = 300

// Other settings mean another year: this one gets company.
test.use({ serverSettings: { SITE_ROLE: 'hosted' }, baseURL: '' })

test('One school among 300 reads no more than alone', async ({ year }) => {
  test.setTimeout(30 * 60_000)
  const address = { HOST: '127.0.0.1', PORT: '0', DEMO: 'yes' }
  // Later spreads win: the fixed address and port replace those of the year, which replace those
  // of the environment. Port 0 lets the system pick a free one.
  const site = await serve(readSettings({ ...process.env, ...year.settings, ...address }))
  const alone = await measure(site)
  const copying = await timed(() => addCopies(site.database, COPIES))
  const among = await measure(site)
  await site.close()

  found(`everyday calls in ${among.ms.toFixed(0)} ms, and ${alone.ms.toFixed(0)} ms alone`)
  found(`${COPIES} copies of it in ${(copying / 1000).toFixed(0)} s`)
  // A table may be read twice as much plus 100 rows: 500 rows alone allow 1,100, and a table not
  // read before allows 100. The test expects an empty list, so a failure shows the tables with
  // both numbers.
  const grown = Object.entries(among.rows)
    .map(([table, rows]) => ({ table, rows, alone: alone.rows[table] ?? 0 }))
    .filter(({ rows, alone }) => rows > 100 + 2 * alone)
  expect(grown).toEqual([])
})

/** What signing in, the lists, the reports and the first pages of one school cost: time, and rows read of each table. */
async function measure({ address, database, connect }: Awaited<ReturnType<typeof serve>>) {
  // The counters only run on, so they are read before and after. Both readings lie outside
  // `timed`, as their waiting would swamp the milliseconds.
  const before = await rowsRead(database)
  const ms = await timed(async () => {
    const byAlias = { keyid: 'site_config', keydata: { customer: { licenceAlias: 'GREEN' } } }
    await connect().service('defs').find({ query: byAlias })
    const [incharge, teacher] = [await signedInCalls(address, 'incharge'), await signedInCalls(address, 'teacher1')]
    const reports = await everyReport(incharge, teacher)
    const lists: Report[] = [
      ['get-assignment-by-status', { $sort: { createdAt: -1 }, $limit: 10 }],
      ['user-profile', { role: 'learner', active: true, $sort: { name: 1 }, $limit: 10 }],
      ['tasks', { created_by: teacher.uid, isDeleted: false, $sort: { createdat: -1 }, $limit: -1 }],
    ]
    // One call at a time, so that the sum is a plain cost without any gain from running in
    // parallel.
    for (const one of [...reports, ...lists, ...(await schoolWideFigures(incharge))]) await ask(incharge, one)
    for (const one of [...reports, ...lists]) await ask(teacher, one)
    for (const { close } of [incharge, teacher]) close()
  })
  // A table that had no entry in the first reading counts from 0.
  const rows = Object.entries(await rowsRead(database)).map(([table, all]) => [table, all - (before[table] ?? 0)])
  return { ms, rows: Object.fromEntries(rows) as typeof before }
}

async function rowsRead(database: Database): Promise<Record<string, number>> {
  // A connection tells what it has read after ten idle seconds; the one of the built-in database, with its next statement.
  await setTimeout(11_000)
  // PostgreSQL accepts a SELECT without columns; it reads no table and so adds nothing to the
  // counts.
  await database.rows(raw('SELECT'))
  // Rows read by scanning and rows fetched through an index are added. The second is null for a
  // table without an index, which would make the whole sum null. The cast to float brings a number
  // to JavaScript instead of a big integer.
  const tables = await database.rows<{ name: string; rows: number }>(sql`
    SELECT relname AS name, (seq_tup_read + coalesce(idx_tup_fetch, 0))::float AS rows
    FROM pg_stat_user_tables WHERE schemaname = current_schema()`)
  return Object.fromEntries(tables.map(({ name, rows }) => [name, rows]))
}
