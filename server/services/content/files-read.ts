import { NotFound } from '@feathersjs/errors'
import type { Id } from '@feathersjs/feathers'
import type { OpenCall } from '../../access/caller'
import { sql } from '../../database/sql'
import type { SiteServer } from '../../site-server'
import { manualNamedBy, readManual } from './manuals'

/** It looks like a path, and is nothing but the name under which clients ask whose server this is. */
const IDENTITY = './../../../.whoami'

export const filesRead = ({ database, settings }: SiteServer) => ({
  async get(id: Id, call: OpenCall) {
    const manual = manualNamedBy(id)
    if (manual) return readManual(settings, manual, call)
    if (id !== IDENTITY) throw new NotFound('There is no such page')
    if (settings.hosted) return { customer_uuid: null }
    const [school] = await database.rows<{ site_uuid: string }>(
      sql`SELECT site_uuid FROM defs WHERE keyid = 'site_config' ORDER BY id LIMIT 1`,
    )
    return { customer_uuid: school?.site_uuid ?? null }
  },
})
