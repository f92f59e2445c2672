import { Forbidden, Unavailable } from '@feathersjs/errors'
import type { AttemptLog, UserLog } from '@records/work/user-log'
import type { Caller } from '../access/caller'
import { hasBegun, inSchool, isGivenTo } from '../access/reach'
import type { Values } from '../access/record-service'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { doneAt } from './done-at'
import { hasOneSitting, writeInSitting } from './exam-sittings'
import { bringBackExercise } from './played-exercises'

/** Of the form that its verb asks for. */
export type NewAttempt = Pick<AttemptLog, 'site_uuid' | 'target' | 'context'> & Values

/**
 * A learner has been told how it went, and the device gives up on a record that is refused. So only what can never
 * become right is: for all else the server is unavailable, and the record comes again.
 */
export function writeAttempt(database: Database, log: NewAttempt, said: unknown, learner: Caller): Promise<UserLog> {
  return database.transaction(async () => {
    const given = await givenAssignment(database, log, learner)
    if (!given.isOwn) await giveAgain(database, log, learner)
    if (given.lacksExercise) await bringBackExercise(database, log, given.givenAt)
    if (given.isSatOnce) return writeInSitting(database, log)
    // In an exam nothing is dated back: a second sitting could claim to be the first.
    const createdAt = given.isexam ? undefined : doneAt(said, given.begunAt)
    return insertRecord<UserLog>(database, tables.user_logs, { ...log, createdAt })
  })
}

interface Given {
  isexam: boolean
  isSatOnce: boolean | null
  isOwn: boolean
  wasOwn: boolean | null
  hasBegun: boolean
  begunAt: string
  /** Nobody can have had its exercises before. */
  givenAt: string
  lacksExercise: boolean | null
}

/**
 * It may have expired or been deleted: a record can wait on a device for days. A teacher who changes it or its task
 * meanwhile waits until the record is there.
 */
async function givenAssignment(database: Database, { target, context }: NewAttempt, learner: Caller): Promise<Given> {
  const [assignment] = await database.rows<Given>(sql`
    SELECT isexam, ${hasOneSitting(learner)} AS "isSatOnce", ${isGivenTo(learner.uid)} AS "isOwn",
      changed_at ? ${`learners/learners/${learner.uid}`} AS "wasOwn",
      ${hasBegun} AS "hasBegun", least(commences, begun_at) AS "begunAt",
      greatest("createdAt", least(commences, begun_at)) AS "givenAt",
      (SELECT NOT data1 -> 'exersices' ? ${context.assetId} FROM ${inSchool(learner, tables.tasks)}
        WHERE uid = ${context.taskID} AND assignment.tasks -> 'tasks' ? uid FOR KEY SHARE) AS "lacksExercise"
    FROM ${inSchool(learner, tables.assignment)} WHERE uid = ${target} FOR KEY SHARE`)
  // It was made after the backup from which this server has been restored, and the school's other server may have it.
  if (!assignment) throw new Unavailable('This server does not know the assignment')
  if (!assignment.isOwn && !assignment.wasOwn) throw new Forbidden('This assignment was not given to you')
  if (!assignment.hasBegun && !(await isUnderWay(database, target, learner))) {
    throw new Unavailable('This assignment has not begun')
  }
  return assignment
}

/** Whether anybody has begun with it, though it is too early by the server's clock: that may be behind. */
async function isUnderWay(database: Database, assignment: unknown, school: Caller): Promise<boolean> {
  const attempts = await database.rows(sql`
    SELECT FROM ${inSchool(school, tables.user_logs)} WHERE verb = 'attemptAssignment' AND target = ${assignment} LIMIT 1`)
  return attempts.length > 0
}

/** The teacher has taken it away from a learner who was at work already. */
const giveAgain = (database: Database, { site_uuid, target }: NewAttempt, { uid }: Caller) =>
  database.rows(sql`
    UPDATE assignment SET is_synced = false,
      learners = jsonb_build_object('learners', (learners -> 'learners') || to_jsonb(${uid}::text))
    WHERE site_uuid = ${site_uuid} AND uid = ${target}`)
