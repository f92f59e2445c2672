/*
 * Answers two paged lists of assignments: one with numbers of learners, one with a single
 * learner's marks. Both start from the assignments that `assignmentsOf` grants the caller and let
 * `pageOf` filter, sort and cut them in the database. Attempts or results are then fetched for the
 * assignments on that page alone and matched to them by uid in memory.
 */
import type { Assignment } from '@records/work/assignment'
import type { AssignmentReportRow, LearnerAssignmentRow } from '@records/work/report-rows'
import type { Call, Caller } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { answerQuery, type ClientQuery } from '../database/client-queries'
import type { Database } from '../database/connection'
import { json, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { listItems } from '../work/get-assignment-by-status'
import { uidsIn } from './people'
import { assignmentsOf, learnersSeen, markOf, resultsOf } from './results'

/** A page of the assignments that the caller can have a report on, with the numbers of their learners. */
export const getAssignmentFilter = ({ database }: SiteServer) => ({
  async find({ query, caller }: Call): Promise<{ total: number; data: AssignmentReportRow[] }> {
    const { assignmentName, created_by, learners, createdAt, $sort, $skip, $limit } = query
    // Without a class filter this is an empty list, and the condition on classes is then left out
    // altogether.
    const divisions = uidsIn((query.class as { $in?: unknown } | undefined)?.$in)
    // Asked for beforehand: the database looks through a list that it is given much faster than through a table.
    const classmates = await database.rows<{ user_uid: string }>(sql`
      SELECT user_uid FROM user_profile WHERE site_uuid = ${caller.site_uuid} AND belongs_to = ANY(${divisions})`)
    // One shared learner is enough: an assignment for u1 and u9 is listed when the classes hold u1
    // and u2.
    const inClasses = sql`EXISTS (
      SELECT FROM jsonb_array_elements_text(learners -> 'learners') AS learner
      WHERE learner = ANY(${classmates.map(({ user_uid }) => user_uid)}))`
    // Translates the client's names: `assignmentName` filters on `title`. The class is not among
    // them, because it is already part of the SQL above.
    const asked = { title: assignmentName, created_by, learners, createdAt, $sort, $skip, $limit }
    const { total, items } = await pageOf(
      database,
      caller,
      assignmentsOf(caller, ...(divisions.length ? [inClasses] : [])),
      asked,
    )

    // DISTINCT counts a learner once, however often the assignment was attempted. An assignment
    // that nobody attempted has no row here, which gives an empty set below.
    const attempting = await database.report<{ target: string; actors: string[] }>(sql`
      SELECT target, array_agg(DISTINCT actor) AS actors FROM user_logs
      WHERE site_uuid = ${caller.site_uuid} AND verb = 'attemptAssignment' AND target = ANY(${items.map(({ uid }) => uid)})
      GROUP BY target`)
    const data = items.map((item) => {
      const { uid, title, isexam, createdAt, tasks, tasktype, totalAssets, teachername } = item
      // Both numbers count just the learners whom this caller sees. With a, b and c seen and
      // attempts by a, c and x, `totLearners` is 3 and `attemptLearners` is 2.
      const seen = learnersSeen(caller, item)
      const actors = new Set(attempting.find(({ target }) => target === uid)?.actors)
      return {
        uid,
        title,
        isexam,
        createdAt,
        tasks,
        tasktype,
        totalAssets,
        creator: teachername,
        learners: { learners: seen },
        totLearners: seen.length,
        attemptLearners: seen.filter((learner) => actors.has(learner)).length,
      }
    })
    return { total, data }
  },
})

/** A page of what the caller has given to one learner, with the learner's marks. */
export const learnersAssignmentList = ({ database }: SiteServer) => ({
  async find({ query, caller }: Call): Promise<{ total: number; data: LearnerAssignmentRow[] }> {
    const { learnerId, $sort, $skip, $limit } = query
    const learners = [String(learnerId)]
    // `@>` tests containment: a list of u1 and u2 matches when u1 is asked for. The author has to
    // be the caller as well.
    const given = assignmentsOf(caller, sql`created_by = ${caller.uid} AND learners @> ${json({ learners })}`)
    const { total, items } = await pageOf(database, caller, given, { $sort, $skip, $limit })

    // Narrows the results to the page; an empty page matches no assignment.
    const assignments = assignmentsOf(caller, sql`id = ANY(${items.map(({ id }) => id)})`)
    const results = await resultsOf(database, { assignments, learners })
    const data = items.map(({ id, uid, title, createdAt, tasks, totalAssets, teachername }) => {
      // Without a result `own` is empty, and `attemptAssets` becomes 0.
      const own = results.filter((result) => result.uid === uid)
      const [score, attemptAssets] = [markOf(own), own[0]?.attempted ?? 0]
      return { id, uid, title, createdAt, tasks, totalAssets, creator: teachername, score, attemptAssets }
    })
    return { total, data }
  },
})

async function pageOf(database: Database, caller: Caller, assignments: Sql, { $limit, ...query }: ClientQuery) {
  // A limit that is missing, zero, negative or not a number becomes undefined, so `0` does not ask
  // for an empty page; `25` is passed on as it came.
  const paged = { ...query, $limit: Number($limit) > 0 ? $limit : undefined }
  // The narrowed selection takes the name `assignment`, so the client's query runs over it and
  // cannot reach assignments outside it.
  const page = await answerQuery(database, tables.assignment, paged, sql`(${assignments}) AS assignment`)
  const { total, data } = page as unknown as { total: number; data: Assignment[] }
  return { total, items: await listItems(database, data, caller) }
}
