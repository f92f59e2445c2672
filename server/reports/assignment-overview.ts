/*
 * Narrows one assignment's learners to those the client names, fetches their results and turns
 * each one with something attempted into a row.
 */
import type { OverviewRow } from '@records/work/report-rows'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { uidsIn } from './people'
import { markOf, oneAssignment, resultsOf } from './results'

/** How far those learners have come who have begun an assignment, in the order in which they began. */
export const assignmentOverview = ({ database }: SiteServer) => ({
  async find({ query, caller }: Call): Promise<OverviewRow[]> {
    const { assignments, learners } = await oneAssignment(database, caller, query.assignmentUid)
    // An intersection: a uid that is not among the assignment's learners is dropped, and a request
    // that names nobody gets an empty list.
    const asked = new Set(uidsIn(query.user_uid))
    const results = await resultsOf(database, { assignments, learners: learners.filter((uid) => asked.has(uid)) })
    // A result with 0 attempted is left out, even if it has a `began`.
    return results
      .filter(({ attempted }) => attempted)
      .sort((one, other) => String(one.began).localeCompare(String(other.began)))
      .map((result) => ({ actor: result.learner, attemptedassets: result.attempted, score: markOf([result]) }))
  },
})
