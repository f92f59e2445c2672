/*
 * Finds learners by SQL conditions and attaches their results. The small conditions are meant to
 * be combined in the list given to `learnersOf`, which joins `user_profile` with `users` and
 * always adds the caller's school. `withResults` then fetches the results of all given learners in
 * one call and deals them out.
 */
import { fullName } from '@records/people/full-name'
import type { UserProfile } from '@records/people/user-profile'
import type { Caller } from '../access/caller'
import type { Database } from '../database/connection'
import { allOf, raw, type Sql, sql } from '../database/sql'
import { type Result, resultsOf, type Work } from './results'

export interface Learner extends Pick<UserProfile, 'name' | 'roll_no' | 'avatar' | 'belongs_to'> {
  uid: string
}

/**
 * The second half keeps an empty division from matching the learners who are in no class.
 */
export const inDivision = (division: unknown) => sql`belongs_to = ${String(division)} AND belongs_to <> ''`
export const among = (uids: string[]) => sql`user_uid = ANY(${uids})`
/**
 * Plain SQL text that names the table `users`, so it works only in a query that joins it, as
 * `learnersOf` does.
 */
export const isActive = raw('users.status')

/** The learners of the caller's school whom the conditions name: by roll number, then by name. */
export async function learnersOf(database: Database, { site_uuid }: Caller, conditions: Sql[]): Promise<Learner[]> {
  const learners = await database.rows<Learner>(sql`
    SELECT user_uid AS uid, name, roll_no, avatar, belongs_to
    FROM user_profile JOIN users ON users.uid = user_uid
    WHERE user_profile.site_uuid = ${site_uuid} AND ${allOf(conditions)}`)
  // Equal roll numbers are ordered by name. Callers rely on this order, for instance to reverse
  // it.
  return learners.sort((one, other) => one.roll_no - other.roll_no || byName(one, other))
}

export const byName = (one: Learner, other: Learner) => fullName(one.name).localeCompare(fullName(other.name))

/** These learners, each with the own results. */
export async function withResults(database: Database, learners: Learner[], work: Omit<Work, 'learners'>) {
  // Starts with an empty list for each learner, so that one without results is kept with `[]`. The
  // keys also serve as the list of learners to ask for.
  const own = new Map(learners.map(({ uid }) => [uid, [] as Result[]]))
  for (const result of await resultsOf(database, { ...work, learners: [...own.keys()] })) {
    own.get(result.learner)?.push(result)
  }
  // Goes through the given learners, so their order survives whatever order the results came in.
  return learners.map((learner) => ({ ...learner, results: own.get(learner.uid) ?? [] }))
}

/** Account ids as a client names them: one, or a list. */
export const uidsIn = (sent: unknown): string[] => [sent ?? []].flat().map(String)
