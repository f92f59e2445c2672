/*
 * Sets up homework through the server's calls instead of the screens. The learners are looked up,
 * a task is made of the exercises, and an assignment ties both together; the task comes first
 * because the assignment needs its uid.
 */
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import type { DemoAsset } from '../../server/demo/assets/demo-asset'
import type { signedInCalls } from './site-calls'

const DAY = 86_400_000

/** A teacher gives exercises to a learner of the demo school; answers the assignment's id. */
export async function giveHomework(
  { call }: Awaited<ReturnType<typeof signedInCalls>>,
  learner: string | string[],
  exercises: DemoAsset[],
  changes: Partial<Assignment> = {},
  taskChanges: Partial<Task> = {},
): Promise<string> {
  // One name or several are treated alike: `learner7` becomes `['learner7@green']`.
  const accounts = await call('find', 'users', { username: [learner].flat().map((name) => `${name}@green`) })
  const title = `Homework of ${learner}`
  const task = await call('create', 'tasks', {
    title,
    tasktype: 'assets',
    data1: { exersices: exercises.map(({ asset_uid }) => asset_uid) },
    estimated_time: 600,
    ...taskChanges,
  })
  // Began a day ago and ends in a day, so it is open at once. `changes` comes last and can replace
  // any of these values, for instance `isexam`.
  const assignment = await call('create', 'assignment', {
    title,
    tasks: { tasks: [task.uid] },
    learners: { learners: accounts.data.map(({ uid }) => uid) },
    commences: new Date(Date.now() - DAY).toISOString(),
    expiries: new Date(Date.now() + DAY).toISOString(),
    estimated_time: 600,
    isexam: false,
    ...changes,
  })
  return String(assignment.uid)
}
