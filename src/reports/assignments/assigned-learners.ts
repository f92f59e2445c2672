/*
 * Joins an assignment's progress rows, the learners' profiles and the class tree into one row for
 * each profile found. The three are requested together, and if one request fails there is no list.
 * A status is not kept in the row: it is worked out from the row's count of attempts and a total
 * that the caller brings.
 */
import { classRefOf } from '@records/school/class-hierarchy'
import { firstAndLastName, fullName } from '@records/people/full-name'
import type { AssignmentReportRow } from '@records/work/report-rows'
import { findClassTree, findProfiles } from '@/api/school-records'
import { app } from '@/api/server-client'

export type AssignedLearner = Awaited<ReturnType<typeof findAssignedLearners>>[number]

/** Everybody who was given an assignment, and how far each has come: first those who have begun it. */
export async function findAssignedLearners({ uid, learners: { learners } }: AssignmentReportRow) {
  const [overview, profiles, classTree] = await Promise.all([
    app.service('assignment-overview').find({ query: { user_uid: learners, assignmentUid: uid } }),
    findProfiles(learners, 'belongs_to', 'roll_no'),
    findClassTree(),
  ])
  const begun = new Map(overview.map((row) => [row.actor, row]))
  // The set keeps an id where it first stands. With progress rows for c and a, and learners a, b
  // and c, the places are c 0, a 1, b 2.
  const places = new Map([...new Set([...begun.keys(), ...learners])].map((id, place) => [id, place]))
  return profiles
    .map(({ user_uid: id, name, belongs_to, roll_no }) => ({
      id,
      uname: fullName(name),
      shortName: firstAndLastName(name),
      rollno: roll_no,
      division: classRefOf(belongs_to, classTree),
      attemptAssets: begun.get(id)?.attemptedassets ?? 0,
      score: begun.get(id)?.score.toFixed(2) ?? 0,
    }))
    .sort((one, other) => Number(places.get(one.id)) - Number(places.get(other.id)))
}

export function statusOf({ attemptAssets }: AssignedLearner, totalAssets: number): string {
  if (!attemptAssets) return 'Not Attempted'
  return attemptAssets < totalAssets ? 'Pending' : 'Completed'
}
