import type { Assignment } from '@records/work/assignment'
import { countRecords } from '@/api/count-records'
import { app } from '@/api/server-client'

export function findAssignmentsOf(taskUid: string, only: Partial<Assignment> = {}): Promise<Assignment[]> {
  return app.service('assignment').find({ query: { ...only, tasks: { $contains: { tasks: [taskUid] } }, $limit: -1 } })
}

/** Once a learner has begun, scores and progress go by the task as it is. */
export async function wasAttempted(taskUid: string): Promise<boolean> {
  const target = (await findAssignmentsOf(taskUid, { isDeleted: false })).map(({ uid }) => uid)
  return (await countRecords('user-logs', { verb: 'attemptAssignment', target })) > 0
}
