import { withTimesAsSent } from '../database/changes/times-as-sent'
import type { Database } from '../database/connection'
import { column, sql } from '../database/sql'

/** What a school starts with replaces nothing on its other server, even if that one has been in use for years. */
export const countAsSeeds = (database: Database, site_uuid: string): Promise<void> =>
  withTimesAsSent(database, async () => {
    for (const name of ['defs', 'permissions', 'roles', 'users', 'user_roles', 'user_profile']) {
      await database.rows(sql`
        UPDATE ${column(name)} SET "updatedAt" = 'epoch', changed_at = NULL WHERE site_uuid = ${site_uuid}`)
    }
  })
