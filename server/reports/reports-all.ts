import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { ActivityCount } from '@records/work/report-rows'
import { type Call, type Caller, employees, type Kind, office } from '../access/caller'
import { membersOf } from '../access/reach'
import type { SiteServer, Store } from '../access/site-server'
import { sumsOfSchool, TIMED_VERBS } from '../database/log-sums'
import { raw, type Sql, sql } from '../database/sql'
import { uidsIn } from './people'
import { holds } from './period'
import { runningTerm } from './running-term'

/** A calendar puts an instant on the reader's own day: noon without a zone is that day everywhere. */
const forCalendar = raw(`day::text || 'T12:00:00' AS createdat, sum(logs)::integer AS count`)

interface Report {
  readers: Kind[]
  verbs: string[]
  columns: Sql
  whose(call: Call): Sql
  /** Screens ask for those of all learners. */
  ofLearners?: true
  /** Which days are counted, where not all of them are. */
  days?(store: Store, caller: Caller): Sql | Promise<Sql>
}

const ofTerm: Report['days'] = async (store, caller) => holds(await runningTerm(store, caller), raw('day'))
/** The trainers' calendar shows this month and the two before it. */
const ofLastMonths: Report['days'] = () => raw('day > current_date - 100')

const reports: Record<string, Report> = {
  activityReport: {
    readers: ['learner', 'parent', ...employees],
    verbs: TIMED_VERBS,
    columns: forCalendar,
    whose: onePerson,
  },
  hodeActivityReport: {
    readers: office,
    verbs: TIMED_VERBS,
    columns: forCalendar,
    whose: roleMembers,
    days: ofLastMonths,
  },
  assetDuration: {
    readers: employees,
    verbs: ['attemptAssignment', 'courseView'],
    columns: raw('day AS createdat, sum(ms)'),
    whose: roleMembers,
    ofLearners: true,
    days: ofTerm,
  },
  loginCount: {
    readers: employees,
    verbs: ['login'],
    columns: raw('day AS createdat, sum(logs)::integer AS count'),
    whose: roleMembers,
    ofLearners: true,
    days: ofTerm,
  },
}

/** One number for each day, for the calendars and the progress chart. */
export const reportsAll = ({ database, settings }: SiteServer) => ({
  async find(call: Call): Promise<{ data: ActivityCount[] }> {
    const { query, caller } = call
    const report = Object.entries(reports).find(([type]) => type === query.type)?.[1]
    if (!report) throw new BadRequest('There is no such report')
    if (!report.readers.includes(caller.kind)) throw new Forbidden('This report is not for your role')
    const days = (await report.days?.({ database, settings }, caller)) ?? raw('TRUE')
    const data = await database.report<ActivityCount>(sql`
      SELECT ${report.columns} FROM ${sumsOfSchool(caller.site_uuid, report.verbs, days, report)}
      WHERE ${report.whose(call)} GROUP BY day ORDER BY day`)
    return { data }
  },
})

function onePerson({ query: { actor, year }, caller }: Call): Sql {
  if (actor !== caller.uid && !office.includes(caller.kind))
    throw new Forbidden('This calendar belongs to somebody else')
  return sql`actor = ${String(actor)} AND extract(year FROM day) = ${Number(year)}`
}

/** Without a role, the trainers. */
function roleMembers({ query: { role }, caller }: Call): Sql {
  const members = sql`SELECT user_id FROM user_roles WHERE site_uuid = ${caller.site_uuid} AND role_id = ANY(${uidsIn(role)})`
  return sql`actor IN (${role ? members : membersOf(caller, 'Trainer')})`
}
