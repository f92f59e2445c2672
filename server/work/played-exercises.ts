import type { Task } from '@records/work/task'
import { inSchool } from '../access/reach'
import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import { tables } from '../database/tables'

/** Progress and scores go by a task's exercises for good, once anybody has tried them. */
const attemptsWith = (task: Pick<Task, 'site_uuid' | 'uid'>) => sql`${inSchool(task, tables.user_logs)}
  WHERE verb = 'attemptAssignment' AND target IN (
    SELECT uid FROM ${inSchool(task, tables.assignment)}
    WHERE tasks @> ${json({ tasks: [task.uid] })} AND NOT "isDeleted")`

export async function wasPlayed(database: Database, task: Task): Promise<boolean> {
  const attempts = await database.rows(sql`SELECT FROM ${attemptsWith(task)} LIMIT 1`)
  return attempts.length > 0
}

/** The school's other server knew nothing of the attempts here when it took these exercises away. */
export async function keepPlayedExercises(
  database: Database,
  task: Pick<Task, 'site_uuid' | 'uid' | 'data1'>,
  before: Task['data1'],
) {
  const { exersices = [], evaluationExe = [] } = task.data1
  const gone = before.exersices?.filter((uid) => !exersices.includes(uid)) ?? []
  if (!gone.length) return
  const played = await database.rows<{ uid: string }>(sql`
    SELECT DISTINCT context ->> 'assetId' AS uid FROM ${attemptsWith(task)}
      AND context ->> 'taskID' = ${task.uid} AND context ->> 'assetId' = ANY(${gone})`)
  if (!played.length) return
  const isKept = (uid: string) => played.some((each) => each.uid === uid)
  const data1 = {
    ...task.data1,
    exersices: [...exersices, ...gone.filter(isKept)],
    evaluationExe: [...new Set([...evaluationExe, ...(before.evaluationExe?.filter(isKept) ?? [])])],
  }
  await database.rows(sql`
    UPDATE tasks SET data1 = ${json(data1)}, is_synced = false WHERE site_uuid = ${task.site_uuid} AND uid = ${task.uid}`)
}
