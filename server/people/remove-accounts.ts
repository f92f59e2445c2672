import type { Database } from '../database/connection'
import { removeForGood } from '../database/removals'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { removeWaitingAttempts } from '../work/waiting-attempts'

/** For good, with all that belongs to nobody else. What these people did stays in the logs, but for what still waits. */
export async function removeAccounts(database: Database, uids: string[]): Promise<void> {
  await database.rows(sql`DELETE FROM verification WHERE data ->> 'user_uuid' = ANY(${uids})`)
  await database.rows(sql`DELETE FROM user_profile WHERE user_uid = ANY(${uids})`)
  await database.rows(sql`DELETE FROM user_roles WHERE user_id = ANY(${uids})`)
  await removeForGood(database, tables.users, sql`uid = ANY(${uids})`)
  await removeWaitingAttempts(database, uids)
}
