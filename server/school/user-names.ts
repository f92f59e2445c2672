import { BadRequest } from '@feathersjs/errors'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** Refuses what is no user name of this school. The login takes whatever follows the first "@" for the school. */
export async function checkUserName(database: Database, site_uuid: string, username: string): Promise<void> {
  const [school] = await database.rows<{ alias: string | null }>(sql`
    SELECT lower(keydata #>> '{customer,licenceAlias}') AS alias FROM defs
    WHERE site_uuid = ${site_uuid} AND keyid = 'site_config'`)
  if (school?.alias && /^[^@]+@(.*)$/.exec(username.toLowerCase())?.[1] === school.alias) return
  throw new BadRequest(`A user name of this school ends in @${school?.alias} and has no other @`)
}
