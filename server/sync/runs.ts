import { withTimesAsSent } from '../database/changes/times-as-sent'
import { allOf, column, json, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import { inReach, kindOf } from './kinds'

// Both servers remember the last run. One that knows another has been restored from a backup, or is new: it lacks what
// has travelled since, in either direction.

const keyOf = ({ site_uuid }: SchoolCall) => `last run of ${site_uuid}`

/** More than one while it is unsure whether the other server has heard of the newest. */
export async function readRuns(call: SchoolCall): Promise<string[]> {
  const [state] = await call.database.rows<{ value: string[] }>(
    sql`SELECT value FROM server_state WHERE key = ${keyOf(call)}`,
  )
  return state?.value ?? []
}

export async function rememberRuns(call: SchoolCall, { runs }: { runs: string[] }): Promise<null> {
  await call.database.rows(sql`
    INSERT INTO server_state VALUES (${keyOf(call)}, ${json(runs)}) ON CONFLICT (key) DO UPDATE SET value = excluded.value`)
  return null
}

const SLICE = 10_000

interface Slice {
  serviceName: string
  after?: number | string
}

/** Lets the next records travel again; answers the last one's id, or null where there are no more. */
export async function sendAgain({ database, site_uuid }: SchoolCall, { serviceName, after }: Slice) {
  const kind = kindOf(serviceName)
  const table = column(kind.table.name)
  const next = [inReach(kind, site_uuid), ...(after === undefined ? [] : [sql`id > ${after}`])]
  const [marked] = await withTimesAsSent(database, () =>
    database.rows<{ last: number | string | null }>(sql`
      WITH marked AS (
        UPDATE ${table} SET is_synced = false
        WHERE id IN (SELECT id FROM ${table} WHERE ${allOf(next)} ORDER BY id LIMIT ${SLICE}) RETURNING id)
      SELECT max(id) AS last FROM marked`),
  )
  return marked?.last ?? null
}
