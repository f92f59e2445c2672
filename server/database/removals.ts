import type { Database } from './connection'
import { column, raw, type Sql, sql } from './sql'
import { type Table, tables } from './tables'

/** Removes rows so that they do not come back from the school's other server, and go there too. Answers their ids. */
export function removeForGood<Id>(database: Database, { name, columns }: Table, where: Sql) {
  const key = column('uid' in columns ? 'uid' : 'id')
  return database.rows<{ id: Id }>(sql`
    WITH removed AS (DELETE FROM ${column(name)} WHERE ${where} RETURNING id, site_uuid, ${key} AS key),
      noted AS (${noteRemovals(sql`SELECT site_uuid, ${name} || ' ' || key FROM removed`)})
    SELECT id FROM removed`)
}

/** By which the removal of a whole sitting is known. */
export const sittingKey = raw(`concat_ws(' ', 'sitting', actor, target, session_uid)`)

/** The other server may have attempts of the same sittings that this one has not seen yet: they go as well. */
export const removeSittings = (database: Database, where: Sql) =>
  database.transaction(async () => {
    await database.rows(
      noteRemovals(sql`
        SELECT site_uuid, ${sittingKey} FROM user_logs WHERE ${where}`),
    )
    return removeForGood<number>(database, tables.user_logs, where)
  })

const noteRemovals = (sitesAndUids: Sql) => sql`
  INSERT INTO removals (site_uuid, uid, is_synced) SELECT *, false FROM (${sitesAndUids}) AS gone ON CONFLICT DO NOTHING`
