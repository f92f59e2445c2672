import type { Database } from '../database/connection'
import { type Table, tables } from '../database/tables'
import { allOf, anyOf, column, join, json, raw, type Sql, sql } from '../database/sql'
import type { BuiltInRole } from '@records/people/built-in-roles'
import type { Caller, Kind } from './caller'

interface Reach {
  /** Only the rows for which this holds. */
  rows?: Sql
  /** Columns that are empty in every row for which the condition does not hold. */
  hidden?: { columns: string[]; unless: Sql }[]
}

/** What somebody reaches of a table: where nothing is said, all that belongs to the own school. */
const reach: Record<string, { [kind in Kind]?: (me: Caller) => Reach }> = {
  assignment: {
    learner: ({ uid }) => ({ rows: isOpenTo([uid]) }),
    parent: ({ children }) => ({ rows: isOpenTo(children) }),
    trainer: ({ uid }) => ({ rows: sql`created_by = ${uid}` }),
  },
  tasks: {
    learner: ({ uid, site_uuid }) => tasksOf([uid], site_uuid),
    parent: ({ children, site_uuid }) => tasksOf(children, site_uuid),
  },
  user_logs: {
    learner: ({ uid }) => ({ rows: sql`actor = ${uid}` }),
    parent: ({ uid, children }) => ({ rows: sql`actor = ANY(${[uid, ...children]})` }),
    trainer: (me) => ({
      rows: anyOf([
        sql`actor = ${me.uid}`,
        sql`target IN (SELECT uid FROM ${inSchool(me, tables.assignment)} WHERE created_by = ${me.uid})`,
        sql`actor IN (${pupilsOf(me)})`,
      ]),
    }),
  },
  user_profile: {
    learner: relativesAndTrainers,
    parent: relativesAndTrainers,
    trainer: ({ uid, divisions }) => ({
      hidden: [
        {
          columns: ['address', 'contact_details', 'care_of'],
          unless: sql`user_uid = ${uid} OR belongs_to = ANY(${divisions})`,
        },
      ],
    }),
  },
  user_roles: {
    learner: ({ uid }) => ({ rows: sql`user_id = ${uid}` }),
    parent: ({ uid }) => ({ rows: sql`user_id = ${uid}` }),
  },
  users: {
    learner: ({ uid }) => ({ rows: sql`uid = ${uid}` }),
    parent: ({ uid }) => ({ rows: sql`uid = ${uid}` }),
    trainer: (me) => ({
      hidden: [
        { columns: ['loggedin', 'activity_status', 'password_recovery'], unless: sql`uid = ${me.uid}` },
        { columns: ['passcode'], unless: sql`uid = ${me.uid} OR uid IN (${pupilsOf(me)})` },
      ],
    }),
    staff: ({ uid }) => ({
      hidden: [
        { columns: ['loggedin', 'activity_status', 'password_recovery', 'passcode'], unless: sql`uid = ${uid}` },
      ],
    }),
    manager: (me) => ({ hidden: [{ columns: ['passcode'], unless: mayManage(me, sql`uid`) }] }),
  },
}

/** Holds for the assignments that were given to one of these learners and have begun. */
const isOpenTo = (learners: string[]) => anyOf(learners.map((uid) => sql`(${isGivenTo(uid)} AND ${hasBegunFor(uid)})`))

export const isGivenTo = (learner: string) => sql`learners @> ${json({ learners: [learner] })}`

/** Holds for the assignments that have begun, wherever their start has been moved since. */
export const hasBegun = raw('(commences <= now() OR begun_at IS NOT NULL)')

/** A start can be moved, and a server's clock be behind: whoever is at work already is shown what is being worked at. */
export const hasBegunFor = (learner: string | Sql) => sql`(commences <= now() OR EXISTS (
  SELECT FROM user_logs WHERE actor = ${learner} AND verb = 'attemptAssignment' AND target = assignment.uid))`

function tasksOf(learners: string[], site_uuid: string): Reach {
  const assignments = sql`${inSchool({ site_uuid }, tables.assignment)} WHERE ${isOpenTo(learners)}`
  return { rows: sql`uid IN (SELECT jsonb_array_elements_text(assignment.tasks -> 'tasks') FROM ${assignments})` }
}

/** Holds for the accounts that a manager may change and whose pass code he may read: an Admin's only as an Admin. */
export function mayManage({ role, site_uuid }: Pick<Caller, 'role' | 'site_uuid'>, account: Sql): Sql {
  if (role === 'Admin') return raw('TRUE')
  return sql`${account} NOT IN (${membersOf({ site_uuid }, 'Admin')})`
}

/** The accounts that have a role in one school. The schools of a server share the uids of some roles, not their titles. */
export const membersOf = ({ site_uuid }: { site_uuid: string }, role: BuiltInRole) => sql`
  SELECT user_id FROM ${inSchool({ site_uuid }, tables.user_roles)}
  WHERE role_id IN (SELECT uid FROM ${inSchool({ site_uuid }, tables.roles)} WHERE title = ${role})`

export async function isLearner(database: Database, school: { site_uuid: string }, uid: string): Promise<boolean> {
  const [found] = await database.rows(sql`SELECT WHERE ${uid} IN (${membersOf(school, 'learner')})`)
  return found !== undefined
}

/** Who is in the classes that a trainer teaches. */
const pupilsOf = (trainer: Caller) => sql`
  SELECT user_uid FROM ${inSchool(trainer, tables.user_profile)} WHERE belongs_to = ANY(${trainer.divisions})`

function relativesAndTrainers(me: Caller): Reach {
  const { uid } = me
  const isOwn = sql`user_uid = ${uid}`
  const isRelative = sql`(care_of -> 'parents' ? ${uid} OR care_of -> 'childs' ? ${uid})`
  const isTrainer = sql`user_uid IN (${membersOf(me, 'Trainer')})`
  return {
    rows: anyOf([isOwn, isRelative, isTrainer]),
    hidden: [
      { columns: ['status', 'roll_no'], unless: anyOf([isOwn, isRelative]) },
      {
        columns: [
          'gender',
          'birthday',
          'joining_date',
          'leaving_date',
          'reason_of_leave',
          'gr_no',
          'qualification',
          'address',
          'contact_details',
          'care_of',
        ],
        unless: isOwn,
      },
    ],
  }
}

/** The table as the caller sees it. A query runs on this view, so that no condition can ask for what is not shown. */
export function viewFor(caller: Caller, table: Table): Sql {
  const { rows, hidden = [] } = reach[table.name]?.[caller.kind]?.(caller) ?? {}
  const conditions = rows ? [rows] : []
  if ('site_uuid' in table.columns) conditions.push(sql`site_uuid = ${caller.site_uuid}`)
  const shown = Object.keys(table.columns).map((name) => {
    const mask = hidden.find(({ columns }) => columns.includes(name))
    return mask ? sql`CASE WHEN ${mask.unless} THEN ${column(name)} END AS ${column(name)}` : column(name)
  })
  const columns = hidden.length ? join(shown, ', ') : raw('*')
  return sql`(SELECT ${columns} FROM ${column(table.name)} WHERE ${allOf(conditions)}) AS ${column(table.name)}`
}

/** All that one school has in a table. A uid that a client has sent or stored is looked up here, or in `viewFor`. */
export function inSchool({ site_uuid }: { site_uuid: string }, table: Table): Sql {
  return sql`(SELECT * FROM ${column(table.name)} WHERE site_uuid = ${site_uuid}) AS ${column(table.name)}`
}
