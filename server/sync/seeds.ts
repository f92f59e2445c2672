import type { Database } from '../database/connection'
import { column, sql } from '../database/sql'

export const SEED_TIME = new Date(0).toISOString()

/** What a school starts with replaces nothing on its other server, even if that one has been in use for years. */
export async function countAsSeeds(database: Database, site_uuid: string): Promise<void> {
  for (const name of ['defs', 'permissions', 'roles', 'users', 'user_roles', 'user_profile']) {
    await database.rows(sql`UPDATE ${column(name)} SET "updatedAt" = ${SEED_TIME} WHERE site_uuid = ${site_uuid}`)
  }
  await database.rows(sql`UPDATE users SET credentials_at = NULL WHERE site_uuid = ${site_uuid}`)
}
