import type { NullableId } from '@feathersjs/feathers'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { isInUse, removeFiles } from './remove-files'

/** Removes recordings that a later one has replaced: the caller's own, and none that is still in use. */
export const removeUploadedFile = (site: SiteServer) => ({
  async remove(_id: NullableId, { caller: { uid }, query: { files } }: Call) {
    const replaced = sql`owner_uid = ${uid} AND id = ANY(${[files].flat().map(String)}) AND NOT ${isInUse}`
    return removeFiles(site, replaced)
  },
})
