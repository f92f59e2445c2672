import type { Task } from '@records/work/task'
import type { AttemptLog } from '@records/work/user-log'
import { hasBegun, inSchool } from '../access/reach'
import type { Times } from '../database/changes/merge-parts'
import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import { tables } from '../database/tables'
import { hasOneSitting } from './exam-sittings'

type TaskOfSchool = Pick<Task, 'site_uuid' | 'uid'>

const assignmentsWith = (task: TaskOfSchool) => sql`${inSchool(task, tables.assignment)}
  WHERE tasks @> ${json({ tasks: [task.uid] })} AND NOT "isDeleted"`

const attemptsWith = (task: TaskOfSchool) => sql`${inSchool(task, tables.user_logs)}
  WHERE verb = 'attemptAssignment' AND target IN (SELECT uid FROM ${assignmentsWith(task)})`

/**
 * Progress and scores go by a task's exercises for good, once anybody has tried them. Those of an exam stay from its
 * start: nobody could take it up again for a new one.
 */
export async function hasFixedExercises(database: Database, task: Task): Promise<boolean> {
  const reasons = await database.rows(sql`
    SELECT WHERE EXISTS (SELECT FROM ${attemptsWith(task)})
      OR EXISTS (SELECT FROM ${assignmentsWith(task)} AND ${hasBegun} AND ${hasOneSitting(task)})`)
  return reasons.length > 0
}

/**
 * A teacher may put another exercise in the place of one that learners have open: with its first record it comes back.
 * Only what has gone `since` then does. When each part of a task last changed, `Times` tell.
 */
export async function bringBackExercise(
  database: Database,
  { site_uuid, context: { taskID, assetId = '' } }: Pick<AttemptLog, 'site_uuid' | 'context'>,
  since: string,
) {
  const [task] = await database.rows<Task & { changed_at: Times | null }>(sql`
    SELECT * FROM tasks WHERE site_uuid = ${site_uuid} AND uid = ${taskID} FOR NO KEY UPDATE`)
  if (!task || task.data1.exersices?.includes(assetId)) return
  const [wentAt = 0, unmarkedAt] = ['exersices', 'evaluationExe'].map(
    (list) => task.changed_at?.[`data1/${list}/${assetId}`],
  )
  if (wentAt > Date.parse(since)) await addExercises(database, task, [assetId], unmarkedAt === wentAt ? [assetId] : [])
}

/** The school's other server knew nothing of the attempts here when it took these exercises away. */
export async function keepPlayedExercises(
  database: Database,
  task: Pick<Task, 'site_uuid' | 'uid' | 'data1'>,
  before: Task['data1'],
) {
  const left = new Set(task.data1.exersices)
  const gone = before.exersices?.filter((uid) => !left.has(uid)) ?? []
  if (!gone.length) return
  const found = await database.rows<{ uid: string }>(sql`
    SELECT DISTINCT context ->> 'assetId' AS uid FROM ${attemptsWith(task)}
      AND context ->> 'taskID' = ${task.uid} AND context ->> 'assetId' = ANY(${gone})`)
  if (!found.length) return
  const played = new Set(found.map(({ uid }) => uid))
  const isKept = (uid: string) => played.has(uid)
  await addExercises(database, task, gone.filter(isKept), before.evaluationExe?.filter(isKept) ?? [])
}

async function addExercises(
  database: Database,
  { site_uuid, uid, data1 }: Pick<Task, 'site_uuid' | 'uid' | 'data1'>,
  exercises: string[],
  forTeacher: string[],
) {
  const { exersices = [], evaluationExe = [] } = data1
  const more = {
    exersices: [...exersices, ...exercises],
    evaluationExe: [...new Set([...evaluationExe, ...forTeacher])],
  }
  await database.rows(sql`
    UPDATE tasks SET data1 = ${json({ ...data1, ...more })}, is_synced = false
    WHERE site_uuid = ${site_uuid} AND uid = ${uid}`)
}
