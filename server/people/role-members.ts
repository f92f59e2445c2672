/*
 * Lists the people who hold a role, in two shapes, and deletes people for good. Both listings
 * share one query and differ in the columns that they pass on. A deletion first narrows the
 * request to accounts of the caller's school and checks it, then removes the accounts, and last
 * takes their uids out of the family links of those who remain.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { fullName } from '@records/people/full-name'
import type { ExportedUser, RoleMember } from '@records/people/role-member'
import type { Call, Caller } from '../access/caller'
import { inSchool, viewFor } from '../access/reach'
import type { Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { whereOf } from '../database/conditions'
import type { Database } from '../database/connection'
import { raw, sql } from '../database/sql'
import { tables } from '../database/tables'
import { protectAdmins } from './admin-accounts'
import { removeAccounts } from './remove-accounts'

/** The people of a role, for linking parents and children. */
export const getRoleOfUsersData = ({ database }: SiteServer) => ({
  async find(call: Call): Promise<RoleMember[]> {
    const members = await findMembers(database, call)
    // The shared query reads the pass code and the division too; they are taken off here, so that
    // linking families exposes neither.
    return members.map(({ passcode: _passcode, belongs_to: _division, ...member }) => member)
  },
})

export const getUserData = ({ database }: SiteServer) => ({
  /** The people of a role, for the office's export. */
  async find(call: Call): Promise<ExportedUser[]> {
    const members = await findMembers(database, call)
    return members.map(({ name, username, passcode, belongs_to }) => ({
      uname: fullName(name),
      username,
      passcode,
      belongs_to,
    }))
  },

  /** Deletes people for good, although clients send the body of a deactivation. */
  async patch(_id: NullableId, _body: Values, { query: { uid }, caller }: Call) {
    if (!Array.isArray(uid)) throw new BadRequest('Which people?')
    return database.transaction(() => deletePeople(database, uid.map(String), caller))
  },
})

/**
 * The state is matched on the account and the division on the profile. The joins are inner ones,
 * so an account without a profile or without this role does not appear.
 */
function findMembers(database: Database, { query: { roleId, belongs_to, status }, caller }: Call) {
  if (typeof roleId !== 'string') throw new BadRequest('Which role?')
  return database.rows<RoleMember & Omit<ExportedUser, 'uname'>>(sql`
    SELECT profile.id, user_uid, name, care_of, belongs_to, username, passcode, account.status
    FROM (SELECT * FROM ${viewFor(caller, tables.users)} WHERE ${whereOf(tables.users, { status })}) AS account
    JOIN user_roles ON user_id = account.uid AND role_id = ${roleId}
    JOIN user_profile AS profile ON user_uid = account.uid AND ${whereOf(tables.user_profile, { belongs_to })}
    ORDER BY roll_no, profile.id`)
}

/** What they did stays in the logs, under a uid that leads to nobody. */
async function deletePeople(database: Database, asked: string[], caller: Caller) {
  // One's own uid anywhere in the list refuses the whole request, before anything is read.
  if (asked.includes(caller.uid)) throw new Forbidden('Nobody deletes the own account')
  const people = await database.rows<{ uid: string }>(
    sql`SELECT uid FROM ${inSchool(caller, tables.users)} WHERE uid = ANY(${asked})`,
  )
  // Uids that the school does not have drop out silently, and the answer names just those that
  // were found.
  const uids = people.map(({ uid }) => uid)
  await protectAdmins(database, caller, uids)

  await removeAccounts(database, uids)
  // The links are arrays of uids in JSON: ["a","b"] without "a" becomes ["b"]. The last condition
  // leaves profiles without such a link untouched, so they are not marked as unsynced.
  for (const links of [raw(`'parents'`), raw(`'childs'`)]) {
    await database.rows(sql`
      UPDATE user_profile
      SET care_of = jsonb_set(care_of, ARRAY[${links}], (care_of -> ${links}) - ${uids}::text[]),
        is_synced = false, "updatedAt" = now()
      WHERE site_uuid = ${caller.site_uuid} AND care_of -> ${links} ?| ${uids}::text[]`)
  }
  return people
}
