import type { DefRecord } from '@records/school/def-record'
import type { Definitions } from '@records/school/fresh-school'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** A school's classes, its terms, and whether one of them runs. */
export async function readDefinitions(database: Database, site_uuid: string): Promise<Definitions> {
  const records = await database.rows<DefRecord>(sql`
    SELECT keyid, keydata FROM defs
    WHERE site_uuid = ${site_uuid} AND keyid IN ('class_hierarchy', 'academicTerm', 'status')`)
  return Object.fromEntries(records.map(({ keyid, keydata }) => [keyid, keydata]))
}

/** The same within a transaction: a second one waits until this one is over. */
export async function lockDefinitions(database: Database, site_uuid: string): Promise<Definitions> {
  await database.rows(sql`SELECT FROM defs WHERE site_uuid = ${site_uuid} AND keyid = 'status' FOR UPDATE`)
  return readDefinitions(database, site_uuid)
}
