/*
 * Refuses a whole change if even one of its accounts is beyond what `mayManage` grants the caller;
 * an empty list passes, as the query then finds no rows.
 */
import { Forbidden } from '@feathersjs/errors'
import type { Caller } from '../access/caller'
import { mayManage } from '../access/reach'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** Whoever could change an Admin's account could become the Admin. */
export async function protectAdmins(database: Database, caller: Caller, accounts: string[]): Promise<void> {
  const admins = await database.rows(sql`
    SELECT FROM unnest(${accounts}::text[]) AS account WHERE NOT ${mayManage(caller, sql`account`)}`)
  if (admins.length) throw new Forbidden("Only an Admin changes an Admin's account")
}
