import { tasksInOrder } from '@records/work/attempts'
import type { Task } from '@records/work/task'
import { useSession } from '@/store/session'
import { app } from './server-client'

/** These tasks in this order, also deleted ones. */
export async function findTasks(uids: string[]): Promise<Task[]> {
  return tasksInOrder({ tasks: { tasks: uids } }, await app.service('tasks').find({ query: { uid: uids, $limit: -1 } }))
}

/** The tasks of whoever is signed in, newest first. */
export function findOwnTasks(only: Partial<Pick<Task, 'tasktype' | 'product_uid'>> = {}): Promise<Task[]> {
  const created_by = useSession().auth.user?.uid
  return app
    .service('tasks')
    .find({ query: { ...only, created_by, isDeleted: false, $sort: { createdat: -1 }, $limit: -1 } })
}
