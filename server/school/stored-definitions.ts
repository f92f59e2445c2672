import { classIds } from '@records/school/class-hierarchy'
import type { DefRecord } from '@records/school/def-record'
import type { Definitions } from '@records/school/fresh-school'
import type { Database } from '../database/connection'
import { insertRecord, updateRecords } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { seedUid } from './seeds'

/** A school's classes, its terms, and whether one of them runs. */
export async function readDefinitions(database: Database, site_uuid: string): Promise<Definitions> {
  const records = await database.rows<DefRecord>(sql`
    SELECT keyid, keydata FROM defs
    WHERE site_uuid = ${site_uuid} AND keyid IN ('class_hierarchy', 'academicTerm', 'status')`)
  return Object.fromEntries(records.map(({ keyid, keydata }) => [keyid, keydata]))
}

/** The ids of all classes. */
export const classesOf = ({ class_hierarchy }: Definitions): string[] => classIds(class_hierarchy?.children ?? [])

/** The same within a transaction: a second one waits until this one is over. */
export async function lockDefinitions(database: Database, site_uuid: string): Promise<Definitions> {
  await database.rows(sql`SELECT FROM defs WHERE site_uuid = ${site_uuid} AND keyid = 'status' FOR UPDATE`)
  return readDefinitions(database, site_uuid)
}

/** One of a school's records, which others cannot change until the transaction is over. */
export async function lockDefinition<Kind extends 'site_config' | 'product' | 'product_to_class'>(
  database: Database,
  site_uuid: string,
  keyid: Kind,
) {
  const [record] = await database.rows<DefRecord<Kind>>(
    sql`SELECT id, keydata FROM defs WHERE site_uuid = ${site_uuid} AND keyid = ${keyid} FOR UPDATE`,
  )
  return record
}

/** Each takes the place of the school's definition of its kind, if there is one. */
export async function storeDefinitions(database: Database, site_uuid: string, definitions: Definitions) {
  for (const [keyid, keydata] of Object.entries(definitions)) {
    // Each server makes its own copy of the course trees: it never has to travel.
    const record = { keyid, keydata, is_synced: keyid === 'product' }
    const [known] = await updateRecords(
      database,
      tables.defs,
      record,
      sql`site_uuid = ${site_uuid} AND keyid = ${keyid}`,
    )
    if (!known) await insertRecord(database, tables.defs, { ...record, site_uuid, uid: seedUid(site_uuid, keyid) })
  }
}
