import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { BuiltInRole } from '@records/people/built-in-roles'
import { type Call, office } from '../access/caller'
import { membersOf } from '../access/reach'
import type { SiteServer } from '../access/site-server'
import { sumsOfSchool, TIMED_VERBS } from '../database/log-sums'
import { raw, sql } from '../database/sql'

const roleOfSum = new Map<unknown, BuiltInRole>([
  ['sum_of_duration', 'Trainer'],
  ['sum_of_learner_duration', 'learner'],
])

/** The hours on a dashboard: the milliseconds that one account, all trainers or all learners have worked; null where nobody has. */
export async function timeSpent({ database }: SiteServer, { query, caller, site_uuid }: Call) {
  const { type, actor, duration = 'all' } = query
  const role = roleOfSum.get(type)
  if (!role) throw new BadRequest('There is no such sum')
  if (actor !== caller.uid && !office.includes(caller.kind)) {
    throw new Forbidden('This is the time of other people')
  }
  // Asked for beforehand: of a list, the database knows whether it is a few people or the whole school.
  const members = actor === undefined ? await database.rows<{ user_id: string }>(membersOf({ site_uuid }, role)) : []
  const people = actor === undefined ? members.map(({ user_id }) => user_id) : [String(actor)]
  const ofLearners = actor === undefined && role === 'learner'
  const sums = sumsOfSchool(site_uuid, TIMED_VERBS, inLastDays(duration), { ofLearners })
  const data = await database.report<{ sum: number | null }>(
    sql`SELECT sum(ms) FROM ${sums} WHERE actor = ANY(${people})`,
  )
  return { total: 1, limit: 1, skip: 0, data }
}

/** Today is one of them. */
function inLastDays(days: unknown) {
  if (days === 'all') return raw('TRUE')
  if (!/^\d{1,4}$/.test(String(days))) throw new BadRequest('A duration is a number of days, or "all"')
  return sql`day > (now() AT TIME ZONE (SELECT site_zone()))::date - ${Number(days)}::integer`
}
