import type { UserProfile } from '@records/people/user-profile'
import { app } from '@/api/server-client'

export type Learner = Pick<UserProfile, 'user_uid' | 'name' | 'roll_no' | 'belongs_to'>

/** Of the people in these divisions, or with these accounts, those who may sign in. */
export function findActiveLearners(who: { belongs_to: string[] } | { user_uid: string[] }): Promise<Learner[]> {
  const $select = ['user_uid', 'name', 'roll_no', 'belongs_to']
  return app.service('user-profile').find({ query: { ...who, active: true, $select, $limit: -1 } })
}
