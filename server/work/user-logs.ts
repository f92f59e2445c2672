/*
 * Builds the service for logs on top of a record service whose patch has two sides: people change
 * only the book pages in their own logs, and the teacher of an assignment only evaluates attempts.
 * Its find, create and remove are replaced. A find may come from nobody signed in or ask for times
 * instead of logs, a create runs through writeLog and then closes older readings, and a remove
 * clears one learner's attempts at one assignment.
 */
import { BadRequest, Conflict, Forbidden, NotAuthenticated } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { joinedPages } from '@records/work/book-pages'
import { completedOutcome, isSameEvaluation } from '@records/work/evaluation'
import { EvaluatedOutcome } from '@records/work/log-forms'
import { ONLY_LAST_RECORDING } from '@records/work/older-book-record'
import { type AttemptOutcome, BookOutcome, type UserLog } from '@records/work/user-log'
import type { Call, Caller, OpenCall } from '../access/caller'
import { inSchool, viewFor } from '../access/reach'
import { recordService, type Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { whereOf } from '../database/conditions'
import type { Database } from '../database/connection'
import { checkValue } from '../database/records'
import { removeSittings } from '../database/removals'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { removeReplaced } from '../files/remove-files'
import { timeSpent } from './dashboard-hours'
import { closeOlderReadings } from './older-readings'
import { checkPages, writeLog } from './write-log'

export const userLogs = (site: SiteServer) => {
  const { database } = site
  const service = recordService<UserLog>(site, tables.user_logs, {
    async patch({ outcome }, log, { caller }) {
      // Decided before any role is looked at, so that not even a manager evaluates an attempt of
      // their own.
      if (log.actor === caller.uid) return { outcome: await ownOutcome(database, log, outcome) }
      const isTeacher = caller.kind === 'manager' || (await isAuthor(log.target, caller))
      if (!isTeacher) throw new Forbidden('Only the teacher of the assignment evaluates it')
      if (log.verb !== 'attemptAssignment') throw new Forbidden('This log stays as it is')
      checkValue(EvaluatedOutcome, outcome, 'outcome')
      const [stored, sent] = [log.outcome as AttemptOutcome, outcome as AttemptOutcome]
      // The same evaluation comes again when the answer to its first Save got lost.
      if (stored.isEvaluated !== 'pending' && !isSameEvaluation(stored, sent)) {
        // The note in the stored comments tells a reading closed by a later one from an attempt
        // that has been evaluated.
        const isReplaced = stored.comments?.includes(ONLY_LAST_RECORDING)
        throw new Conflict(isReplaced ? 'The book has been read again meanwhile' : 'It has been evaluated meanwhile')
      }
      return { outcome: completedOutcome(stored, sent) }
    },
  })

  async function isAuthor(assignment: unknown, caller: Caller) {
    // No columns are selected, since the number of rows is the whole answer.
    const own = await database.rows(sql`
      SELECT FROM ${inSchool(caller, tables.assignment)} WHERE uid = ${assignment} AND created_by = ${caller.uid}`)
    return own.length > 0
  }

  /** The contexts of work at all tasks of one author, whose uids need not travel for that. */
  async function workAtTasks(created_by: unknown, { caller }: Call) {
    const tasks = await database.rows<{ uid: string }>(sql`
      SELECT uid FROM ${viewFor(caller, tables.tasks)} WHERE ${whereOf(tables.tasks, { created_by })}`)
    return { taskID: { $in: tasks.map(({ uid }) => uid) } }
  }

  return {
    ...service,

    async find(call: OpenCall) {
      if (!call.caller) return findNotification(site, call)
      const { tasksBy, ...query } = call.query
      // Replaces a context that the query brought itself.
      if (tasksBy !== undefined) query.context = await workAtTasks(tasksBy, call as Call)
      const asked = { ...call, query } as Call
      // The presence of the key decides, whatever its value.
      return 'type' in query ? timeSpent(site, asked) : service.find(asked)
    },

    async create(body: Values, { caller }: Call) {
      const log = await writeLog(database, body, caller)
      // Runs once the new log is stored. A log that is sent again comes through here too, so a
      // closing that was cut off the first time is made up for.
      const replaced = await closeOlderReadings(database, caller, [log])
      if (replaced.length) await removeReplaced(site, caller.uid, replaced)
      return log
    },

    /** Gives learners an exam again. */
    async remove(_id: NullableId, { query, caller, site_uuid }: Call) {
      const { actor, target, verb } = query
      // Both must be plain, non-empty strings: an operator such as { $in: [...] } would widen the
      // removal beyond one learner and one assignment.
      if (![actor, target].every((name) => name && typeof name === 'string') || verb !== 'attemptAssignment') {
        throw new BadRequest('Whose attempts at which assignment?')
      }
      if (caller.kind === 'trainer' && !(await isAuthor(target, caller))) {
        throw new Forbidden('This assignment belongs to somebody else')
      }
      // Written out from the checked names and the site of the call, so that further conditions in
      // the query have no influence.
      const attempts = sql`site_uuid = ${site_uuid} AND actor = ${actor} AND target = ${target} AND verb = ${verb}`
      return removeSittings(database, attempts)
    },
  }
}

/** What people may change in their own logs: the pages of a book. */
async function ownOutcome(database: Database, { verb, context, outcome }: UserLog, sent: unknown): Promise<unknown> {
  if (verb !== 'readBook') throw new Forbidden('This log stays as it is')
  checkValue(BookOutcome, sent, 'outcome')
  // The book is found through the context of the stored log, as the patch brings only an outcome.
  await checkPages(database, { context, outcome: sent })
  return joinedPages(sent as BookOutcome, outcome as BookOutcome)
}

/** What the hosted server has to say to everybody who opens the login screen. */
async function findNotification({ database }: SiteServer, { query }: OpenCall) {
  if (query.verb !== 'notification') throw new NotAuthenticated('Sign in first')
  const data = await database.rows(sql`
    SELECT id, context FROM user_logs WHERE verb = 'notification' AND context @> '{"flag": true}'
    ORDER BY "updatedAt" DESC`)
  // All rows go out as a single page, so limit equals total; without notifications both are 0.
  return { total: data.length, limit: data.length, skip: 0, data }
}
