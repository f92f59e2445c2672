import type { ClassNode } from '@records/school/def-record'
import type { UserProfile } from '@records/people/user-profile'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'

export type Learner = Pick<UserProfile, 'id' | 'user_uid' | 'name' | 'belongs_to' | 'status' | 'roll_no'>

export function findLearners(query: Query): Promise<Learner[]> {
  const $select = ['id', 'user_uid', 'name', 'belongs_to', 'status', 'roll_no']
  return app.service('user-profile').find({ query: { ...query, $select, $limit: -1 } })
}

/** One after the other: after a failure, those before it keep their change. */
export async function changeLearners(ids: number[], change: (place: number) => Partial<UserProfile>): Promise<void> {
  for (const [place, id] of ids.entries()) await app.service('user-profile').patch(id, change(place))
}

export const divisionsOf = ({ children }: ClassNode) => children.filter(({ isClass }) => isClass)

export const withoutClasses = (nodes: ClassNode[]): ClassNode[] =>
  nodes.filter(({ isClass }) => !isClass).map((node) => ({ ...node, children: withoutClasses(node.children) }))
