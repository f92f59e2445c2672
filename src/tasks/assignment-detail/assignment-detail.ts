import type { Assignment } from '@records/work/assignment'
import { findAssets } from '@/api/products'
import { app } from '@/api/server-client'
import { findTasks } from '@/api/tasks'
import { useSession } from '@/store/session'

/** What the role of whoever is signed in may do with an assignment: titles of permissions. */
export async function findGranted(): Promise<string[]> {
  const title = useSession().userLoggedInfo?.role.title
  const [role] = (await app.service('roles').find({ query: { title } })).data
  const granted = await app
    .service('permissions')
    .find({ query: { uid: role?.permissions.permissions ?? [], $limit: -1 } })
  return granted.map((permission) => permission.title)
}

/** The tasks with their assets, in the order of play. */
export async function findContents(assignment: Assignment) {
  const tasks = await findTasks(assignment.tasks.tasks)
  const assets = await findAssets(tasks.flatMap(({ data1 }) => data1.exersices ?? []))
  return tasks.map((task) => ({
    ...task,
    assets: (task.data1.exersices ?? []).flatMap((uid) => assets.get(uid) ?? []),
  }))
}
