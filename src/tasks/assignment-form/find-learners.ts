import type { UserProfile } from '@records/people/user-profile'
import { app } from '@/api/server-client'

export type Learner = Pick<UserProfile, 'user_uid' | 'name' | 'roll_no' | 'belongs_to'>

/** Of the people in these divisions, or with these accounts, those who may sign in. */
export async function findActiveLearners(who: { belongs_to: string[] } | { user_uid: string[] }): Promise<Learner[]> {
  const $select = ['user_uid', 'name', 'roll_no', 'belongs_to']
  const profiles = await app.service('user-profile').find({ query: { ...who, $select, $limit: -1 } })
  const uid = profiles.map(({ user_uid }) => user_uid)
  const accounts = await app.service('users').find({ query: { uid, status: true, $select: ['uid'], $limit: -1 } })
  const active = new Set(accounts.map((account) => account.uid))
  return profiles.filter(({ user_uid }) => active.has(user_uid))
}
