import { withTimesAsSent } from '../database/changes/times-as-sent'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { removeAccounts } from './remove-accounts'

/** What School Setup gives a learner, what the end of a term changes, and what the server keeps for itself. */
const GIVEN = 'id site_uuid is_synced createdAt updatedAt changed_at user_uid name belongs_to roll_no status'.split(' ')

/** Holds for accounts that School Setup has made: without a user name as yet, and a profile that nobody has filled in. */
export const isUnused = sql`username IS NULL AND EXISTS (
  SELECT FROM user_profile AS profile
  WHERE user_uid = users.uid AND name ->> 'middlename' = '' AND name ->> 'lastname' ~ '^[0-9]+$'
    AND jsonb_strip_nulls(to_jsonb(profile) - ${GIVEN}::text[]) = '{}')`

/** The learners whom an earlier School Setup has made, outside of these classes. */
export async function removeUnused(database: Database, site_uuid: string, classes: string[]): Promise<void> {
  const unused = await database.rows<{ uid: string }>(sql`
    SELECT uid FROM users WHERE site_uuid = ${site_uuid} AND ${isUnused} AND uid IN (
      SELECT user_uid FROM user_profile
      WHERE site_uuid = ${site_uuid} AND belongs_to <> '' AND belongs_to <> ALL(${classes}))`)
  const uids = unused.map(({ uid }) => uid)
  await removeAccounts(database, uids)
  // Somebody may have begun to use one on the other server: it looks for itself.
  await database.rows(sql`
    UPDATE removals SET uid = 'unused ' || substr(uid, length('users ') + 1)
    WHERE site_uuid = ${site_uuid} AND uid = ANY(${uids.map((uid) => `users ${uid}`)})`)
}

/** Those of these accounts that are in use here return to the server that has taken them for unused. */
export const sendBack = (database: Database, uids: string[]) =>
  withTimesAsSent(database, async () => {
    await database.rows(sql`UPDATE users SET is_synced = false WHERE uid = ANY(${uids})`)
    await database.rows(sql`UPDATE user_roles SET is_synced = false WHERE user_id = ANY(${uids})`)
    await database.rows(sql`UPDATE user_profile SET is_synced = false WHERE user_uid = ANY(${uids})`)
  })
