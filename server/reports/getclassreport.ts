/*
 * Finds a class's active learners, searches, orders and cuts that list in memory, and fetches
 * results for the learners on the page alone. Each learner's assignments of the running term are
 * then split by whether their last day is over in the school's time zone, and counted on both
 * sides.
 */
import { dayIsOver } from '@records/work/assignment-state'
import { fullName } from '@records/people/full-name'
import type { ClassReportRow } from '@records/work/report-rows'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { inDivision, isActive, learnersOf, withResults } from './people'
import { assignmentsOf, isOpenIn, type Result } from './results'
import { runningTerm } from './running-term'

/** A page of a class's learners, each with the numbers of this term's assignments that are open and that are over. */
export const getClassReport = ({ database, settings }: SiteServer) => ({
  async find({ query, caller }: Call): Promise<{ total: number; data: ClassReportRow[] }> {
    const { searchby = '', $skip = 0, $limit = Infinity, $sort } = query
    const text = String(searchby).trim().toLowerCase()
    // Part of a name is enough, but a roll number has to match in full: 12 does not find roll
    // number 112. An empty search is part of every name and keeps everyone.
    const found = (await learnersOf(database, caller, [inDivision(query.class), isActive])).filter(
      ({ name, roll_no }) => fullName(name).toLowerCase().includes(text) || String(roll_no) === text,
    )
    // `learnersOf` sorts by ascending roll number, so reversing is enough for the descending
    // order. Any other sort leaves the list as it is.
    if (($sort as { roll_no?: number } | undefined)?.roll_no === -1) found.reverse()
    // The defaults 0 and Infinity give the whole list; a skip of 20 with a limit of 10 gives
    // indexes 20 to 29. `total` counts `found`, not this page.
    const page = found.slice(Number($skip), Number($skip) + Number($limit))

    const isOver = dayIsOver(settings.timeZone)
    const assignments = assignmentsOf(caller, isOpenIn(await runningTerm({ database, settings }, caller)))
    const learners = await withResults(database, page, { assignments })
    const data = learners.map(({ uid, name, roll_no, results }) => {
      // Every result falls on exactly one of the two sides, so the two `all` numbers add up to the
      // learner's assignments.
      const active = counted(results.filter(({ expiries }) => !isOver(expiries)))
      const expired = counted(results.filter(({ expiries }) => isOver(expiries)))
      return {
        id: uid,
        uname: fullName(name),
        rollno: roll_no,
        activeAssignment: active.all,
        activeAttempted: active.attempted,
        activePending: active.all - active.attempted,
        expireAssignment: expired.all,
        expireAttempted: expired.attempted,
        expireUnattempted: expired.all - expired.attempted,
      }
    })
    return { total: found.length, data }
  },
})

/**
 * Having begun counts as attempted here: of 5 results, 3 with a `began`, 2 are left as pending or
 * unattempted.
 */
const counted = (results: Result[]) => ({ all: results.length, attempted: results.filter(({ began }) => began).length })
