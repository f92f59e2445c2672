/*
 * Keeps one line per call of `writeLog` in `sync_logs` and reads the lines back by year, month and
 * day. Writing and reading are both bound to the `site_uuid` of the call, so a school gets only
 * its own lines. A reader gets them as stored, still in base64: the ISO time, `LOG_SEPARATOR`,
 * then the entry as JSON.
 */
import { LOG_SEPARATOR, type MonthLog, type SyncLogEntry } from '@records/sync'
import { type Sql, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import type { Run } from './run'

export async function writeLog({ database, site_uuid }: SchoolCall, run: Run): Promise<void> {
  const [school] = await database.rows<{ name: string }>(sql`
    SELECT keydata ->> 'schoolName' AS name FROM defs WHERE site_uuid = ${site_uuid} AND keyid = 'site_config'`)
  const entry: SyncLogEntry = { schoolName: school?.name ?? '', ...run }
  const line = Buffer.from(new Date().toISOString() + LOG_SEPARATOR + JSON.stringify(entry)).toString('base64')
  // The day follows the zone of `site_zone()`, while the time inside the line is in UTC, so around
  // midnight the two can name different days.
  await database.rows(sql`
    INSERT INTO sync_logs (site_uuid, day, line) VALUES (${site_uuid}, now() AT TIME ZONE site_zone(), ${line})`)
}

const [year, month] = [sql`extract(year FROM day)::integer`, sql`extract(month FROM day)::integer`]

export const findYears = (call: SchoolCall) => distinct(call, year, sql`TRUE`)

export const findMonths = (call: SchoolCall, ofYear: number) => distinct(call, month, sql`${year} = ${ofYear}`)

async function distinct({ database, site_uuid }: SchoolCall, part: Sql, where: Sql): Promise<number[]> {
  const rows = await database.rows<{ part: number }>(sql`
    SELECT DISTINCT ${part} AS part FROM sync_logs WHERE site_uuid = ${site_uuid} AND ${where} ORDER BY 1`)
  return rows.map((row) => row.part)
}

export async function readMonth({ database, site_uuid }: SchoolCall, ofYear: number, which: number): Promise<MonthLog> {
  const days = await database.rows<{ day: number; lines: string[] }>(sql`
    SELECT extract(day FROM day)::integer AS day, array_agg(line ORDER BY id) AS lines FROM sync_logs
    WHERE site_uuid = ${site_uuid} AND ${year} = ${ofYear} AND ${month} = ${which} GROUP BY 1`)
  // A day without lines has no key here, and a month without any gives an empty object.
  return Object.fromEntries(days.map(({ day, lines }) => [day, lines]))
}
