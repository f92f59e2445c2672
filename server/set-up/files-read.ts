/*
 * Answers two kinds of id: the name of a manual, which gives its text, and IDENTITY, which tells
 * whose server this is and how far its set-up has come. Patching IDENTITY names the school.
 */
import { NotFound } from '@feathersjs/errors'
import type { Id, NullableId } from '@feathersjs/feathers'
import type { OpenCall } from '../access/caller'
import type { Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { manualNamedBy, readManual } from '../products/manuals'
import { readSetUp } from '../school/set-up-window'
import { nameSchool } from './first-run'

/** It looks like a path, and is nothing but the name under which clients ask whose server this is. */
const IDENTITY = './../../../.whoami'

export const filesRead = (site: SiteServer) => ({
  async get(id: Id, call: OpenCall) {
    const { database, settings } = site
    // Manuals are tried first; whatever is neither a manual nor IDENTITY is not found.
    const manual = manualNamedBy(id)
    if (manual) return readManual(settings, manual, call)
    if (id !== IDENTITY) throw new NotFound('There is no such page')
    if (settings.hosted) return { customer_uuid: null }
    const { stage } = await readSetUp(site)
    const [school] = await database.rows<{ site_uuid: string }>(
      sql`SELECT site_uuid FROM defs WHERE keyid = 'site_config' ORDER BY id LIMIT 1`,
    )
    // At the stage "begun" the school stays unnamed even if its row exists, so the answer is null
    // with isSettingUp. At later stages its uid is given, and isSettingUp disappears with
    // "finished".
    const customer_uuid = (stage !== 'begun' && school?.site_uuid) || null
    return stage === 'finished' ? { customer_uuid } : { customer_uuid, isSettingUp: true }
  },

  async patch(id: NullableId, body: Values) {
    // Manuals can be read here but not changed.
    if (id !== IDENTITY) throw new NotFound('There is no such page')
    return nameSchool(site, body)
  },
})
