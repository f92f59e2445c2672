/*
 * Reports the time that learners spent and how many assignments they began, for a class in `get`
 * and assignment by assignment for one learner in `find`. Both build their selection with
 * `workOf`: the term, widened where needed, decides which assignments belong, while the period is
 * passed on with them to the results. Keeping that shared is what makes the two reports agree.
 */
import type { Id } from '@feathersjs/feathers'
import { hoursAndMinutes } from '@records/durations'
import { fullName } from '@records/people/full-name'
import type { AssignmentUsageRow, LearnerUsageRow } from '@records/work/report-rows'
import type { Call } from '../access/caller'
import { membersOf } from '../access/reach'
import type { SiteServer } from '../access/site-server'
import { type Sql, sql } from '../database/sql'
import { isMedia } from '../work/exam-sittings'
import { inDivision, isActive, learnersOf, uidsIn, withResults } from './people'
import { periodOf } from './period'
import { assignmentsOf, isOpenIn, resultsOf, sumOf } from './results'
import { runningTerm } from './running-term'

/** How much learners worked in a period. A class and each of its learners count the same work, so they add up. */
export const learnersReport = ({ database, settings }: SiteServer) => {
  // `authors` are further conditions on who assigned the work; without them no author is left out.
  async function workOf({ caller, query }: Call, ...authors: Sql[]) {
    const period = periodOf(query.startDate, query.endDate, settings.timeZone)
    // The earlier of the two starts counts, compared as text, which is date order for
    // `YYYY-MM-DD`. A term from 2024-06-01 and a period from 2024-05-10 start on 2024-05-10; a
    // period from 2024-07-01 leaves the term's start. A term without a start stays without one.
    const term = await runningTerm({ database, settings }, caller)
    // Last month's work can be looked at in a new term's first days too.
    const first = term.first && [term.first, period.first ?? term.first].sort()[0]
    return {
      assignments: assignmentsOf(caller, isOpenIn({ ...term, first }), sql`NOT ${isMedia(caller)}`, ...authors),
      period,
    }
  }

  return {
    async get(division: Id, call: Call): Promise<[] | { learnersReportData: LearnerUsageRow[] }> {
      const { caller, query } = call
      // With trainers t1 and t2, choosing t1 gives t1's assignments alone. Choosing both makes the
      // second half of the condition true for every assignment, whoever created it.
      const chosen = uidsIn(query.user_uid)
      // Whoever chooses every trainer means the whole school, with what the in-charge has assigned.
      const work = await workOf(
        call,
        sql`(created_by = ANY(${chosen}) OR ARRAY(${membersOf(caller, 'Trainer')}) <@ ${chosen})`,
      )
      const learners = await learnersOf(database, caller, [
        inDivision(division),
        ...(query.activeOnly ? [isActive] : []),
      ])
      // With no learners the answer is a bare empty list, not an object, and no results are asked
      // for.
      if (!learners.length) return []
      // `began` and `attempted` differ: a learner who began 3 of 5 assignments but attempted
      // something in only 2 gets 5, 3 and 2.
      const learnersReportData = (await withResults(database, learners, work)).map(({ name, uid, results }) => ({
        name: fullName(name),
        uid,
        totalAssignments: results.length,
        allAssignmentsAttempted: results.filter(({ began }) => began).length,
        attemptedAssignments: results.filter(({ attempted }) => attempted).length,
        usage: hoursAndMinutes(sumOf(results, 'time')),
      }))
      return { learnersReportData }
    },

    async find(call: Call): Promise<{ FinalArray: AssignmentUsageRow[] }> {
      const { learnerId, user_id } = call.query
      // With a `user_id` only the work created by that account counts.
      const work = await (user_id ? workOf(call, sql`created_by = ${String(user_id)}`) : workOf(call))
      const results = await resultsOf(database, { ...work, learners: [String(learnerId)] })
      const FinalArray = results.map(({ title, total, attempted, time }) => ({
        assignmentname: title,
        totalassets: total,
        attemptedassets: attempted,
        usage: hoursAndMinutes(time),
      }))
      return { FinalArray }
    },
  }
}
