/*
 * Brings the rest of this server's data into line once records have come from the other one. The
 * work starts from arrivals: `row` is the record as it is now, and `before`, where there is one,
 * the record that this server had until then. Removals arrive as rows too, with a table or another
 * word and the key packed into one uid. Uploads, roles and user_roles that are changed here get
 * `is_synced = false`, so that they travel in turn.
 */
import type { Task } from '@records/work/task'
import type { UserLog } from '@records/work/user-log'
import { removeForGood } from '../database/removals'
import { type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { isInUse, removeFiles } from '../files/remove-files'
import type { SchoolCall } from '../hosted/school-call'
import { removeAccounts } from '../people/remove-accounts'
import { isUnused, sendBack } from '../people/unused-learners'
import { keepFirstSittings } from '../work/exam-sittings'
import { closeOlderReadings } from '../work/older-readings'
import { keepPlayedExercises } from '../work/played-exercises'
import { removeWaitingAttempts } from '../work/waiting-attempts'
import type { Arrival } from './arrival'
import type { Row } from './merge'

/** What the other server has removed goes here too. */
export async function carryOutRemovals(call: SchoolCall, arrivals: Arrival[], isInReach: Sql): Promise<void> {
  const { database, site_uuid } = call
  // `sitting a1 t1 s 2` becomes `sitting` with the key a1, t1, s, 2. Keys are joined with spaces
  // again later, so one that holds a space comes out whole.
  const removed = arrivals.map(({ row }) => {
    const [what, ...key] = String(row.uid).split(' ')
    return { what, key, at: row.createdAt }
  })
  const named = (table: string) => removed.filter(({ what }) => what === table).map(({ key }) => key.join(' '))
  const ofSchool = sql`site_uuid = ${site_uuid}`

  // AND binds closer than OR: an account named under `users` goes in any case, one named under
  // `unused` only while it is unused here as well.
  const accounts = await database.rows<{ uid: string }>(sql`
    SELECT uid FROM users WHERE ${ofSchool} AND ${isInReach}
      AND (uid = ANY(${named('users')}) OR uid = ANY(${named('unused')}) AND ${isUnused})`)
  await removeAccounts(
    database,
    accounts.map(({ uid }) => uid),
  )
  // Gets every uid named under `unused`, so it has to come after the removal above, which picks
  // out those that can go.
  await sendBack(database, named('unused'))

  // Whatever uid a removal names, only attempts can go: a log with another verb stays.
  const attempts = sql`${ofSchool} AND verb = 'attemptAssignment'`
  await removeForGood(database, tables.user_logs, sql`${attempts} AND uid = ANY(${named('user_logs')})`)
  for (const { key, at } of removed.filter(({ what }) => what === 'sitting')) {
    const [actor, target, ...session] = key
    const sitting = sql`actor = ${actor} AND target = ${target} AND session_uid = ${session.join(' ')}`
    // An attempt made after the removal is no part of it and stays, even in the same session.
    await removeForGood(database, tables.user_logs, sql`${attempts} AND ${sitting} AND "createdAt" <= ${at}`)
    await keepFirstSittings(database, site_uuid, [{ actor: String(actor), target: String(target) }])
  }
}

const uploadsIn = (arrivals: Arrival[]) => arrivals.map(({ row }) => String(row.uid).replace('uploads ', ''))

/** What this server still uses of the files that the other one has removed goes back there. */
export async function removeFilesOutOfUse(call: SchoolCall, arrivals: Arrival[]): Promise<void> {
  const { database, site_uuid } = call
  const named = sql`site_uuid = ${site_uuid} AND id = ANY(${uploadsIn(arrivals)})`
  await removeFiles(call, sql`${named} AND NOT ${isInUse}`)
  // What was out of use went in the step before, so the rows that still match are those in use.
  const used = await database.rows<{ id: string }>(
    sql`UPDATE uploads SET is_synced = false WHERE ${named} RETURNING id`,
  )
  // withoutRemoved in incoming.ts drops arriving records that are still listed in removals, so an
  // upload that stays must leave that list.
  await forgetRemovals(
    call,
    used.map(({ id }) => id),
  )
}

export const forgetRemovals = ({ database, site_uuid }: SchoolCall, uploads: string[]) =>
  database.rows(sql`
    DELETE FROM removals WHERE site_uuid = ${site_uuid} AND uid = ANY(${uploads.map((id) => `uploads ${id}`)})`)

export async function followTasks({ database, site_uuid }: SchoolCall, arrivals: Arrival[]): Promise<void> {
  const exercisesOf = ({ data1 }: Row) => (data1 ?? {}) as Task['data1']
  for (const { before, row } of arrivals) {
    const task = { site_uuid, uid: String(row.uid), data1: exercisesOf(row) }
    // A task that is new here has no earlier exercises to compare with, so it is passed over.
    if (before) await keepPlayedExercises(database, task, exercisesOf(before))
  }
}

export async function followLogs({ database, site_uuid }: SchoolCall, arrivals: Arrival[]): Promise<void> {
  const attempts = arrivals.flatMap(({ row }) => (row.verb === 'attemptAssignment' ? [row as unknown as UserLog] : []))
  await keepFirstSittings(database, site_uuid, attempts)
  await closeOlderReadings(database, { site_uuid }, attempts)
  // A learner with several attempts in the batch is handed over once.
  await removeWaitingAttempts(database, [...new Set(attempts.map(({ actor }) => actor))])
}

/** A new password or a deactivation ends the sessions on this server, as it has on the other. */
export function followAccounts({ database }: SchoolCall, arrivals: Arrival[]) {
  // A new account has no `before` and ends nothing. One that arrives inactive counts each time,
  // even if it was inactive already.
  const ended = arrivals.filter(({ before, row }) => before && (before.password !== row.password || !row.status))
  // The comparison adds 1 for an ended account and 0 for the others: a round of 4 becomes 5 or
  // stays 4, and an empty one becomes 1 or 0.
  return database.rows(sql`
    UPDATE users SET session_round = coalesce(session_round, 0) + (uid = ANY(${uidsOf(ended)}))::integer
    WHERE uid = ANY(${uidsOf(arrivals)})`)
}

const uidsOf = (arrivals: Arrival[]) => arrivals.map(({ row }) => row.uid)

/** Of two twins one uid is left: whatever has named the other names this one now. */
const renamed = (arrivals: Arrival[]) =>
  arrivals.flatMap(({ before, row }) => (before && before.uid !== row.uid ? [{ from: before.uid, to: row.uid }] : []))

export async function followPermission({ database, site_uuid }: SchoolCall, arrivals: Arrival[]): Promise<void> {
  for (const { from, to } of renamed(arrivals)) {
    // The old uid is taken out of the list and the new one put at its end: with a renamed to c,
    // [a, b] becomes [b, c]. Roles that do not name the old uid are left as they are, and need not
    // travel.
    await database.rows(sql`
      UPDATE roles SET is_synced = false,
        permissions = jsonb_build_object('permissions', ((permissions -> 'permissions') - ${from}::text) || to_jsonb(${to}::text))
      WHERE site_uuid = ${site_uuid} AND permissions -> 'permissions' ? ${from}`)
  }
}

export async function followRole({ database, site_uuid }: SchoolCall, arrivals: Arrival[]): Promise<void> {
  for (const { from, to } of renamed(arrivals)) {
    await database.rows(sql`
      UPDATE user_roles SET role_id = ${to}, is_synced = false WHERE site_uuid = ${site_uuid} AND role_id = ${from}`)
  }
}
