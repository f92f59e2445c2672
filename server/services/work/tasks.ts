/*
 * Serves tasks through the generic record service and protects the exercises that learners have
 * already tried. Patches and creates that meet a stored task both end in changed, which refuses
 * different exercises once an attempt is logged. keepPlayedExercises does not refuse but repairs:
 * it compares a task with its earlier data1 and puts back the played exercises that went missing.
 * Both rely on attemptsWith to find the attempts.
 */
import { isDeepStrictEqual } from 'node:util'
import { Conflict, Forbidden } from '@feathersjs/errors'
import type { Task } from '@records/work/task'
import { inSchool } from '../../access/reach'
import { namesRecords } from '../../access/well-formed'
import type { Database } from '../../database/connection'
import { json, sql } from '../../database/sql'
import { tables } from '../../database/tables'
import type { SiteServer } from '../../site-server'
import { recordService, type Values } from '../record-service'

export const tasks = (site: SiteServer) =>
  recordService<Task>(site, tables.tasks, {
    find(query, { caller }) {
      const plays = caller.kind === 'learner' || caller.kind === 'parent'
      if (plays && !namesRecords(query.uid)) throw new Forbidden('Learners open the tasks of their assignments')
      return query
    },

    create: (record, { caller }) => ({ isDeleted: false, ...record, created_by: caller.uid }),

    async patch(changes, task, { caller }) {
      // Ownership is asked of trainers alone; other callers who get this far may change tasks that
      // somebody else made.
      if (caller.kind === 'trainer' && task.created_by !== caller.uid) {
        throw new Forbidden('This task belongs to somebody else')
      }
      return changed(site, changes, task)
    },

    // Held to the same rule as a patch, or creating a task a second time would be a way to swap
    // its exercises.
    createAgain: (record, task) => changed(site, record, task),
  })

async function changed(site: SiteServer, changes: Values, task: Task): Promise<Values> {
  // Compared by content, so a form that sends data1 back unchanged is not refused. The database is
  // asked about attempts only if something differs.
  const staysSame = changes.data1 === undefined || isDeepStrictEqual(changes.data1, task.data1)
  if (!staysSame && (await wasPlayed(site, task))) {
    throw new Conflict('Learners have begun with this task, so that its exercises stay')
  }
  // The author stays the stored one, whatever was sent.
  return { ...changes, created_by: task.created_by }
}

/** Progress and scores go by a task's exercises for good, once anybody has tried them. */
const attemptsWith = (task: Pick<Task, 'site_uuid' | 'uid'>) => sql`${inSchool(task, tables.user_logs)}
  WHERE verb = 'attemptAssignment' AND target IN (
    SELECT uid FROM ${inSchool(task, tables.assignment)}
    WHERE tasks @> ${json({ tasks: [task.uid] })} AND NOT "isDeleted")`

async function wasPlayed({ database }: SiteServer, task: Task) {
  // One attempt is enough to decide, so the search stops there.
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
  // With [a, b, c] before and [a, d] now, b and c are gone. If b alone was played, the list below
  // becomes [a, d, b].
  const gone = before.exersices?.filter((uid) => !exersices.includes(uid)) ?? []
  if (!gone.length) return
  // attemptsWith ends inside its WHERE clause, which is why further conditions can follow with
  // AND.
  const played = await database.rows<{ uid: string }>(sql`
    SELECT DISTINCT context ->> 'assetId' AS uid FROM ${attemptsWith(task)}
      AND context ->> 'taskID' = ${task.uid} AND context ->> 'assetId' = ANY(${gone})`)
  if (!played.length) return
  const isKept = (uid: string) => played.some((each) => each.uid === uid)
  // gone holds nothing that is still in exersices, so that list cannot get duplicates.
  // evaluationExe can overlap with its earlier state and goes through a Set.
  const data1 = {
    ...task.data1,
    exersices: [...exersices, ...gone.filter(isKept)],
    evaluationExe: [...new Set([...evaluationExe, ...(before.evaluationExe?.filter(isKept) ?? [])])],
  }
  // The merged lists go to the database row alone; the task object that was passed in keeps its
  // own data1.
  await database.rows(sql`
    UPDATE tasks SET data1 = ${json(data1)}, is_synced = false WHERE site_uuid = ${task.site_uuid} AND uid = ${task.uid}`)
}
