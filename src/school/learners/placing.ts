import type { ClassNode } from '@records/school/def-record'
import type { UserProfile } from '@records/people/user-profile'
import type { Ref } from 'vue'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { demandAll, forEachOf } from '@/mixins/screen/for-each'

export type Learner = Pick<UserProfile, 'id' | 'user_uid' | 'name' | 'belongs_to' | 'status' | 'roll_no'>

export function findLearners(query: Query): Promise<Learner[]> {
  const $select = ['id', 'user_uid', 'name', 'belongs_to', 'status', 'roll_no']
  return app.service('user-profile').find({ query: { ...query, $select, $limit: -1 } })
}

/** A learner in a list with ticks: `value` is the profile's id. */
interface Listed {
  value: number
  label: string
  disable?: boolean
}

/** Whoever is changed is no longer ticked. The others stay so, and are named. */
export async function changeTicked(
  ticked: Ref<number[]>,
  listed: Listed[] = [],
  change: (place: number) => Partial<UserProfile>,
): Promise<void> {
  const chosen = ticked.value.flatMap((id) => listed.find(({ value }) => value === id) ?? [])
  const left = await forEachOf(chosen, async ({ value }, place) => {
    await app.service('user-profile').patch(value, change(place))
    ticked.value = ticked.value.filter((id) => id !== value)
  })
  demandAll(left, ({ label }) => label)
}

/** The ticks that a list still offers once it is loaded anew. */
export const stillListed = (ticked: number[], listed: Listed[]) =>
  ticked.filter((id) => listed.some(({ value, disable }) => value === id && !disable))

export const divisionsOf = ({ children }: ClassNode) => children.filter(({ isClass }) => isClass)

export const withoutClasses = (nodes: ClassNode[]): ClassNode[] =>
  nodes.filter(({ isClass }) => !isClass).map((node) => ({ ...node, children: withoutClasses(node.children) }))
