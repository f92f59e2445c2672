import { Forbidden, Unavailable } from '@feathersjs/errors'
import type { UserLog } from '@records/work/user-log'
import type { Caller } from '../../access/caller'
import { inSchool, isGivenTo } from '../../access/reach'
import type { Database } from '../../database/connection'
import { insertRecord } from '../../database/records'
import { sql } from '../../database/sql'
import { tables } from '../../database/tables'
import { hasOneSitting, writeInSitting } from '../../work/exam-sittings'
import type { Values } from '../record-service'

/**
 * A learner has been told how it went, and the device gives up on a record that is refused. So only what can never
 * become right is: for all else the server is unavailable, and the record comes again.
 */
export async function writeAttempt(database: Database, log: Values, said: unknown, learner: Caller): Promise<UserLog> {
  const { isexam, isSatOnce, begunAt } = await givenAssignment(database, log.target, learner)
  if (isSatOnce) return writeInSitting(database, log)
  const createdAt = isexam ? undefined : doneAt(said, begunAt)
  return insertRecord<UserLog>(database, tables.user_logs, { ...log, createdAt })
}

interface Given {
  isexam: boolean
  isSatOnce: boolean | null
  isOwn: boolean
  hasBegun: boolean
  begunAt: string
}

/** It may have expired or been deleted: a record can wait on a device for days. */
async function givenAssignment(database: Database, uid: unknown, learner: Caller): Promise<Given> {
  const [assignment] = await database.rows<Given>(sql`
    SELECT isexam, ${hasOneSitting(learner)} AS "isSatOnce", ${isGivenTo(learner.uid)} AS "isOwn",
      least(commences, begun_at) AS "begunAt",
      commences <= now() OR begun_at IS NOT NULL OR EXISTS (
        SELECT FROM ${inSchool(learner, tables.user_logs)} WHERE verb = 'attemptAssignment' AND target = assignment.uid
      ) AS "hasBegun"
    FROM ${inSchool(learner, tables.assignment)} WHERE uid = ${uid}`)
  // It was made after the backup from which this server has been restored, and the school's other server may have it.
  if (!assignment) throw new Unavailable('This server does not know the assignment')
  if (!assignment.isOwn) throw new Forbidden('This assignment was not given to you')
  // The server's clock may be behind.
  if (!assignment.hasBegun) throw new Unavailable('This assignment has not begun')
  return assignment
}

/**
 * An attempt that has waited on a device says when it was made, so that it does not pass for newer than what was done
 * since. In an exam nothing is dated back: a second sitting could claim to be the first.
 */
function doneAt(said: unknown, begunAt: string): string | undefined {
  const time = Math.min(Math.max(Date.parse(String(said)), Date.parse(begunAt)), Date.now())
  return Number.isNaN(time) ? undefined : new Date(time).toISOString()
}
