/*
 * Guards how assignments are found, made, changed and made again. Each write checks the caller's
 * permission and the schema first, and then, in `check`, what only the database can tell: that
 * learners and tasks belong to the school and that the times fit together. Learners who have begun
 * restrict both a change and a second making, so `learnersAtWork` serves both.
 */
import { BadRequest, Conflict, Forbidden } from '@feathersjs/errors'
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import { type Call, isFamily, isPermitted } from '../access/caller'
import { inSchool } from '../access/reach'
import { recordService, type Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { namesRecords } from '../access/well-formed'
import { checkValue } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

export const assignment = (site: SiteServer) => {
  async function demandPermission({ caller }: Call, title: string) {
    if (!(await isPermitted(site.database, caller, title))) throw new Forbidden('Your role may not do this')
  }

  /** Refuses to make an exam of what they have begun as free work: it would count one of their sittings only. */
  async function learnersAtWork({ site_uuid, uid, isexam }: Assignment, changes: Values): Promise<string[]> {
    // A learner has begun once there is one attempt log for this assignment; DISTINCT names each
    // of them once, however many logs there are.
    const begun = await site.database.rows<{ actor: string }>(sql`
      SELECT DISTINCT actor FROM ${inSchool({ site_uuid }, tables.user_logs)}
      WHERE verb = 'attemptAssignment' AND target = ${uid}`)
    if (begun.length && changes.isexam && !isexam) {
      throw new Conflict('Learners have begun with this assignment, so that it cannot become an exam')
    }
    return begun.map(({ actor }) => actor)
  }

  return recordService<Assignment>(site, tables.assignment, {
    // A family that names no assignment gets only those not deleted, whatever `isDeleted` it sent,
    // as the spread comes first.
    find(query, { caller }) {
      const works = isFamily(caller)
      // A deleted assignment still explains the work done for it.
      return works && !namesRecords(query.uid) ? { ...query, isDeleted: false } : query
    },

    async create(record, call) {
      await demandPermission(call, 'assignmentcreate')
      // The order of the spread matters: a sent `isDeleted` replaces the false, but a sent
      // `created_by` gives way to the caller.
      const complete = withoutEmptyDefaults({ isDeleted: false, ...record, created_by: call.caller.uid })
      checkValue(tables.assignment.schema, complete, 'assignment')
      await check(site, complete, call)
      return complete
    },

    async patch(sent, stored, call) {
      await demandPermission(call, sent.isDeleted && !stored.isDeleted ? 'deleteAssignment' : 'updateAssignment')
      // The maker stays the stored one, whoever sends the change.
      const changes = withoutEmptyDefaults({ ...sent, created_by: stored.created_by })
      checkValue(tables.assignment.schema, changes, 'assignment')
      // Called only for its refusal; the names it returns are not needed, because the next step
      // keeps all stored learners anyway.
      await learnersAtWork(stored, changes)
      const learners = (changes.learners as Assignment['learners'] | undefined)?.learners ?? []
      // A patch adds learners and removes none: stored [a, b] and sent [b, c] give [a, b, c].
      // Without sent learners the stored ones stay.
      changes.learners = { learners: [...new Set([...stored.learners.learners, ...learners])] }
      await check(site, { ...stored, ...changes }, call, stored.learners.learners)
      return changes
    },

    /** Whoever was ticked by mistake is free of it again, unless already at work. */
    async createAgain(record, stored) {
      // Here the sent list replaces the stored one, save for those at work: from [a, b, c],
      // sending [a] after b has begun leaves [a, b].
      const begun = await learnersAtWork(stored, record)
      const { learners } = record.learners as Assignment['learners']
      return { ...record, learners: { learners: [...new Set([...learners, ...begun])] } }
    },
  })
}

/** No settings of its own are sent as "". */
const withoutEmptyDefaults = (record: Values): Values => ({
  ...record,
  ...('defaults' in record && { defaults: record.defaults || null }),
})

async function check({ database }: SiteServer, record: Values, call: Call, former: string[] = []): Promise<void> {
  const { tasks, learners, commences, expiries, isexam, estimated_time } = record as unknown as Assignment
  if (!learners?.learners?.length) throw new BadRequest('An assignment needs a learner')
  // A former learner may have left the school since.
  const known = new Set(former)
  // Only newly added learners are looked up, so `former` must hold the stored ones, or an old
  // assignment could no longer be changed once a learner had left.
  const added = learners.learners.filter((uid) => !known.has(uid))
  const strangers = await database.rows(sql`
    SELECT unnest(${added}::text[]) EXCEPT SELECT uid FROM ${inSchool(call, tables.users)}`)
  if (strangers.length) throw new BadRequest('One of the learners is not in this school')

  // A set, because a task named twice is still found as one row, and the counts are compared.
  const uids = new Set(tasks?.tasks)
  const found = await database.rows<Pick<Task, 'tasktype'>>(sql`
    SELECT tasktype FROM ${inSchool(call, tables.tasks)} WHERE uid = ANY(${[...uids]})`)
  if (found.length < uids.size) throw new BadRequest('One of the tasks is not in this school')
  const kinds = new Set(found.map(({ tasktype }) => tasktype))
  // No tasks at all end here too: nothing is missing then, but there are 0 kinds.
  if (kinds.size !== 1) throw new BadRequest('An assignment needs tasks of one kind')

  const window = (Date.parse(expiries) - Date.parse(commences)) / 1000
  // Written with a negation so that an unreadable date, which makes the window NaN, is refused as
  // well.
  if (!(window > 0)) throw new BadRequest('An assignment ends after it begins')
  // Both are in seconds: in a window of 3600, an exam of 3599 passes and one of 3600 does not.
  if (isexam && (estimated_time < 60 || estimated_time >= window)) {
    throw new BadRequest('An exam lasts a minute at least and fits between its begin and end')
  }
}
