/*
 * Adds up how long trainers worked, by kind of work, from the times of their logs. `usageOf` takes
 * the sums per day from `log_sums` and serves both the report for the screen and the one for the
 * CSV file, so their figures agree. `dayDetail` goes to the logs themselves, since it groups them
 * by the thing worked on. Both choose their rows with `isWorkOf`, and `maySeeDetails` decides
 * whose days a caller gets to see.
 */
import { BadRequest } from '@feathersjs/errors'
import { hoursMinutesSecondsText } from '@records/durations'
import type { DayDetail, TeacherUsage, TrainerTimes, UsageTotals, WorkedOn } from '@records/work/report-rows'
import type { PersonName } from '@records/people/user-profile'
import type { Call, Caller } from '../access/caller'
import { membersOf } from '../access/reach'
import type { SiteServer } from '../access/site-server'
import { join, raw, sql } from '../database/sql'
import { uidsIn } from './people'
import { holds, periodOf, touches } from './period'

/** The kinds of a trainer's work, by the verbs of their logs. */
const kinds = {
  courseView: 'courseTime',
  task: 'taskTime',
  assignment: 'assiTime',
  evaluateAssignment: 'evalTime',
} as const

/** How long trainers worked: day by day, or what they worked on in one day. */
export const teacherReports = (site: SiteServer) => ({
  async find(call: Call): Promise<TeacherUsage[] | DayDetail> {
    const { reportType } = call.query
    if (reportType === 'dateWiseDetailReport') return dayDetail(site, call)
    if (reportType !== 'teacherWise') throw new BadRequest('There is no such report')
    // The totals stay for everybody; only the list of days is emptied for a colleague. The name is
    // dropped here, as the CSV form alone uses it.
    return (await usageOf(site, call)).map(({ name: _name, detailData, ...usage }) => ({
      ...usage,
      detailData: maySeeDetails(call.caller, usage.actor) ? detailData : [],
    }))
  },
})

/** The same times in the form of their CSV file. */
export const teacherwiseUsage = (site: SiteServer) => ({
  async find(call: Call): Promise<UsageTotals> {
    const usages = await usageOf(site, call)
    const timed = (ms: number) => ({ ms, to_char: hoursMinutesSecondsText(ms) })
    // `totalsum` is without evaluation, which has a list of its own: a total of 3,790,000 ms with
    // 60,000 of evaluation appears as 3,730,000, or 01:02:10.
    return {
      totalsum: usages.map(({ actor, name, totalTime, evalTime }) => ({ actor, name, ...timed(totalTime - evalTime) })),
      alldata: usages.flatMap((usage) =>
        (['task', 'assignment', 'courseView'] as const).map((verb) => ({
          actor: usage.actor,
          verb,
          to_char: hoursMinutesSecondsText(usage[kinds[verb]]),
        })),
      ),
      evaluation: usages.map(({ actor, evalTime }) => ({ actor, ...timed(evalTime) })),
    }
  },
})

/** Trainers compare their totals on a leader board; what a colleague did on which day is not their business. */
const maySeeDetails = ({ kind, uid }: Caller, trainer: string) => kind !== 'trainer' || uid === trainer

/**
 * The uids come from the query, so they are narrowed to trainers within the caller's reach and to
 * the caller's school. One that does not fit yields no rows and no error.
 */
const isWorkOf = (caller: Caller, trainers: string[]) => sql`
  site_uuid = ${caller.site_uuid} AND verb = ANY(${Object.keys(kinds)})
  AND actor = ANY(${trainers}) AND actor IN (${membersOf(caller, 'Trainer')})`

function usageOf({ database, settings }: SiteServer, { query, caller }: Call) {
  const period = periodOf(query.fromDate, query.toDate, settings.timeZone)
  // Raw SQL is possible here because verbs and names come from the constant `kinds` and not from
  // the request. A kind without logs on a day gives 0, not null.
  const times = Object.entries(kinds).map(([verb, name]) =>
    raw(`coalesce(sum(ms) FILTER (WHERE verb = '${verb}'), 0) AS "${name}"`),
  )
  const totals = Object.values<keyof TrainerTimes>({ ...kinds, all: 'totalTime' }).map((name) =>
    raw(`sum("${name}") AS "${name}"`),
  )
  // First one row for each trainer and day, then one for each trainer with those rows as
  // `detailData`, by date. Days without any time are dropped, so a trainer who has only such days
  // is missing from the result.
  return database.report<TeacherUsage & { name: PersonName | null }>(sql`
    WITH days AS (
      SELECT actor, day AS date, ${join(times, ', ')}, sum(ms) AS "totalTime" FROM log_sums
      WHERE ${isWorkOf(caller, uidsIn(query.user_uid))} AND ${holds(period, raw('day'))}
      GROUP BY actor, day HAVING sum(ms) > 0)
    SELECT actor, name, ${join(totals, ', ')}, jsonb_agg(to_jsonb(days) - 'actor' ORDER BY date) AS "detailData"
    FROM days JOIN user_profile ON user_uid = actor
    GROUP BY actor, name ORDER BY lower(name ->> 'firstname'), lower(name ->> 'lastname'), actor`)
}

async function dayDetail({ database, settings }: SiteServer, { query, caller }: Call): Promise<DayDetail> {
  if (!query.date) throw new BadRequest('Which day?')
  // The same date as both ends makes a period of one day in the school's time zone.
  const day = periodOf(query.date, query.date, settings.timeZone)
  // A trainer who asks about colleagues is left with an empty list, which matches no log, so the
  // answer is four empty lists.
  const trainers = uidsIn(query.user_uid).filter((uid) => maySeeDetails(caller, uid))
  // The log of an instructor-led page has the asset's id as its whole context.
  const things = await database.report<WorkedOn & { verb: string }>(sql`
    SELECT verb, sum, coalesce(CASE verb
        WHEN 'courseView' THEN (SELECT asset_name FROM assets WHERE asset_uid = thing ORDER BY "updatedAt" DESC LIMIT 1)
        WHEN 'task' THEN (SELECT title FROM tasks WHERE uid = thing AND site_uuid = ${caller.site_uuid} LIMIT 1)
        ELSE (SELECT title FROM assignment WHERE uid = thing AND site_uuid = ${caller.site_uuid} LIMIT 1)
      END, '') AS title
    FROM (
      SELECT verb, sum(log_time(verb, outcome)), min("createdAt") AS began,
        CASE verb WHEN 'courseView' THEN coalesce(context ->> 'assetId', context #>> '{}') ELSE target END AS thing
      FROM user_logs WHERE ${isWorkOf(caller, trainers)} AND ${touches(day, raw('"createdAt"'))}
      GROUP BY verb, thing) AS worked_on
    WHERE sum > 0 ORDER BY began`)
  // Filtering keeps the order of the query, in which the thing begun first comes first.
  const of = (kind: keyof typeof kinds) =>
    things.filter(({ verb }) => verb === kind).map(({ title, sum }) => ({ title, sum }))
  return [
    { taskData: of('task') },
    { assiData: of('assignment') },
    { courseData: of('courseView') },
    { evalData: of('evaluateAssignment') },
  ]
}
