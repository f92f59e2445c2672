import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Store } from '../access/site-server'
import { removeForGood } from '../database/removals'
import { type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { filePlaces } from './places'

/** Holds for recordings that still wait for evaluation, or that a reading log names: the book plays them and hands them in. */
export const isInUse = sql`EXISTS (
  SELECT FROM user_logs
  WHERE actor = uploads.owner_uid
    AND (verb = 'readBook' OR verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "pending"}')
    AND strpos(outcome::text, uploads.id) > 0)`

/** Recordings that a later one has replaced: of those named, the owner's, and none that is still in use. */
export const removeReplaced = (store: Store, owner: string, files: string[]) =>
  removeFiles(store, sql`owner_uid = ${owner} AND id = ANY(${files}) AND NOT ${isInUse}`)

/** Uploads with their records. */
export async function removeFiles({ database, settings }: Store, where: Sql) {
  const removed = await removeForGood<string>(database, tables.uploads, where)
  await Promise.all(removed.map(({ id }) => rm(join(filePlaces(settings).uploads, id), { force: true })))
  return removed
}
