import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { NullableId } from '@feathersjs/feathers'
import type { Upload } from '@records/upload'
import type { Call } from '../access/caller'
import { sql } from '../database/sql'
import type { SiteServer } from '../site-server'
import { filePlaces } from './places'

/** Removes recordings that a later one has replaced: the caller's own, and none that still waits for evaluation. */
export const removeUploadedFile = ({ database, settings }: SiteServer) => ({
  async remove(_id: NullableId, { caller: { uid }, query: { files } }: Call) {
    const removed = await database.rows<Upload>(sql`
      DELETE FROM uploads
      WHERE owner_uid = ${uid} AND id = ANY(${[files].flat().map(String)}) AND NOT EXISTS (
        SELECT FROM user_logs
        WHERE actor = ${uid} AND verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "pending"}'
          AND strpos(outcome::text, uploads.id) > 0)
      RETURNING id`)
    await Promise.all(removed.map(({ id }) => rm(join(filePlaces(settings).uploads, id), { force: true })))
    return removed
  },
})
