import { allOf, column, join, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import { inReach, kindOf, travellingColumns } from './kinds'
import type { Row } from './merge'

/** With the last row and the names of the columns, still less than the 1 MB that most proxies pass. */
const BATCH_BYTES = 512 * 1024

/** Names one state of a row on this server: every write makes another. */
export interface Version {
  id: number | string
  xmin: string
}

interface Wanted {
  serviceName: string
  /** When the run began, by this server's clock. */
  begunAt: string
  /** The id at which the batch before has ended. */
  after?: Version['id']
  most: number
}

/**
 * The next batch of what the other server lacks. What has changed since the run began waits for the next one, since it
 * may name a file or a person whose turn is over.
 */
export async function listChanges({ database, site_uuid }: SchoolCall, { serviceName, begunAt, after, most }: Wanted) {
  const kind = kindOf(serviceName)
  const columns = join(travellingColumns(kind).map(column), ', ')
  const conditions = [
    inReach(kind, site_uuid),
    sql`NOT is_synced`,
    // Not `< begunAt`: a clock that is ahead, here or on the other server, has dated rows that would wait for it.
    ...(kind.isNeverHeldBack ? [] : [sql`"updatedAt" NOT BETWEEN ${begunAt} AND ${new Date().toISOString()}`]),
    ...(kind.waits ? [sql`(${kind.waits(site_uuid)}) IS NOT TRUE`] : []),
    ...(after === undefined ? [] : [sql`id > ${after}`]),
  ]
  const rows = await database.report<Row & { version: Version }>(sql`
    WITH next AS (
      SELECT *, xmin::text AS written, octet_length(ROW(${columns})::text) AS bytes FROM ${column(kind.table.name)}
      WHERE ${allOf(conditions)} ORDER BY id LIMIT least(${most}, 1000))
    SELECT json_build_object('id', id, 'xmin', written) AS version, ${columns}
    FROM (SELECT *, sum(bytes) OVER (ORDER BY id) - bytes AS bytes_before FROM next) AS weighed
    WHERE bytes_before < ${BATCH_BYTES} ORDER BY id`)
  return rows.map(({ version, ...row }) => ({ version, row }))
}

/** The other server has these versions. A row that has changed again meanwhile goes on waiting. */
export async function markTravelled(
  { database, site_uuid }: SchoolCall,
  { serviceName, versions }: { serviceName: string; versions: Version[] },
): Promise<null> {
  const { name } = kindOf(serviceName).table
  await database.report(sql`
    UPDATE ${column(name)} SET is_synced = true
    WHERE id = ANY(${versions.map(({ id }) => id)})
      AND concat_ws(' ', site_uuid, id, xmin) = ANY(${versions.map(({ id, xmin }) => `${site_uuid} ${id} ${xmin}`)})`)
  return null
}
