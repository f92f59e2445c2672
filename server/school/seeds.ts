import { createHash } from 'node:crypto'
import { withTimesAsSent } from '../database/changes/times-as-sent'
import type { Database } from '../database/connection'
import { column, sql } from '../database/sql'
import { tables } from '../database/tables'

/** The uid of something that every school starts with: the same on its own server and on the hosted one. */
export function seedUid(site_uuid: string, name: string): string {
  const digits = createHash('sha256').update(`${site_uuid} ${name}`).digest('hex')
  return digits.replace(/(.{8})(.{4}).(.{3}).(.{3})(.{12}).*/, '$1-$2-8$3-8$4-$5')
}

/** What a school has before anybody has done anything. */
export const startingTables = [
  tables.defs,
  tables.permissions,
  tables.roles,
  tables.users,
  tables.user_roles,
  tables.user_profile,
]

/** What a school starts with replaces nothing on its other server, even if that one has been in use for years. */
export const countAsSeeds = (database: Database, site_uuid: string): Promise<void> =>
  withTimesAsSent(database, async () => {
    for (const { name } of startingTables) {
      await database.rows(sql`
        UPDATE ${column(name)} SET "updatedAt" = 'epoch', changed_at = NULL WHERE site_uuid = ${site_uuid}`)
    }
  })
