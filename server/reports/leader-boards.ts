/*
 * Ranks learners by their mark, for a single assignment or for a class over a term or period. Both
 * boards choose learners, attach their results with `withResults` and pass them to `ranked`, which
 * sorts them and gives the places. The first board then splits the points by kind of work; the
 * second leaves the results out of its answer.
 */
import type { Id } from '@feathersjs/feathers'
import type { Assignment } from '@records/work/assignment'
import { roundedPoints } from '@records/work/attempts'
import { fullName } from '@records/people/full-name'
import type { ClassRankingRow, LeaderBoardRow } from '@records/work/report-rows'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { among, byName, inDivision, isActive, type Learner, learnersOf, withResults } from './people'
import { periodOf } from './period'
import { isOpenIn, markOf, oneAssignment, type Result, sumOf } from './results'
import { runningTerm } from './running-term'

/** The learners of one assignment, the best first. */
export const getLeaderBoardData = ({ database }: SiteServer) => ({
  async find({ query: { classId, assignmentData }, caller }: Call): Promise<LeaderBoardRow[]> {
    const { assignments, learners } = await oneAssignment(database, caller, (assignmentData as Assignment | null)?.uid)
    // `all` lifts the limit to one class, but the learners still have to be the assignment's own.
    const asked = await learnersOf(database, caller, [
      among(learners),
      ...(classId === 'all' ? [] : [inDivision(classId)]),
    ])
    return ranked(await withResults(database, asked, { assignments })).map(({ name, results, ...place }) => {
      // `points` includes the word spell and boggle points, so `cbt` is what remains: 50 points
      // with 12 and 8 of those leave 30. Rounding comes after the subtraction, so that rounded
      // parts do not distort the rest.
      const [ws, boggle] = [sumOf(results, 'wordSpellPoints'), sumOf(results, 'bogglePoints')]
      return {
        ...place,
        name: fullName(name),
        evaluation: results.some(({ waits }) => waits) ? 'pending' : '',
        cbt: roundedPoints(sumOf(results, 'points') - ws - boggle),
        ws: roundedPoints(ws),
        boggle: roundedPoints(boggle),
      }
    })
  },
})

/** A class's learners over the work of this term or a period, by whomever: so a trainer finds only the own classes. */
export const getDashboardLearnerLeaderboardData = ({ database, settings }: SiteServer) => ({
  async get(division: Id, { query, caller }: Call): Promise<{ data: ClassRankingRow[] }> {
    // A trainer who asks for another class gets an empty list, not an error. The id may be a
    // number, hence `String`.
    if (caller.kind === 'trainer' && !caller.divisions.includes(String(division))) return { data: [] }
    // Without `filter` there is no period: the running term chooses the assignments, and the
    // results are not limited by dates here.
    const period = query.filter ? periodOf(query.startDate, query.endDate, settings.timeZone) : undefined
    // Does not go through `assignmentsOf`, so the limits to this school and to assignments that
    // are not deleted have to stand here.
    const assignments = sql`
      SELECT * FROM assignment WHERE site_uuid = ${caller.site_uuid} AND NOT "isDeleted"
        AND ${isOpenIn(period ?? (await runningTerm({ database, settings }, caller)))}`
    const learners = await learnersOf(database, caller, [inDivision(division), isActive])
    const places = ranked(await withResults(database, learners, { assignments, period, begunOnly: true }))
    // Takes the single results out, so that the answer holds just rank, name, avatar and
    // percentage.
    return { data: places.map(({ results: _results, ...place }) => place) }
  },
})

/**
 * The highest percentage comes first, and equal ones are ordered by name.
 */
function ranked(learners: (Learner & { results: Result[] })[]) {
  const best = learners
    .map((learner) => ({ ...learner, percentage: markOf(learner.results) }))
    .sort((one, other) => other.percentage - one.percentage || byName(one, other))
  // Equal percentages share the place of the first of them, and the next place is skipped: 90, 80,
  // 80, 70 give 1, 2, 2, 4. This relies on the sorting above.
  const percentages = best.map(({ percentage }) => percentage)
  return best.map(({ name, avatar, percentage, results }) => ({
    rank: percentages.indexOf(percentage) + 1,
    name,
    avatar,
    percentage,
    results,
  }))
}
