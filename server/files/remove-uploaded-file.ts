/*
 * Removes the caller's own uploads that the query names, one or a list, sparing those still in
 * use.
 */
import type { NullableId } from '@feathersjs/feathers'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { removeReplaced } from './remove-files'

export const removeUploadedFile = (site: SiteServer) => ({
  remove: (_id: NullableId, { caller, query: { files } }: Call) =>
    removeReplaced(site, caller.uid, [files].flat().map(String)),
})
