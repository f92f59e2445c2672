/*
 * Asks the server for the uid and name of the user profiles whose class_assigned contains the
 * learner's belongs_to.
 */
import type { UserProfile } from '@records/people/user-profile'
import { app } from '@/api/server-client'

/** Who teaches the learner's class. */
export async function findClassTrainers(learner?: UserProfile) {
  const class_assigned = { $contains: [learner?.belongs_to ?? ''] }
  const query = { $select: ['user_uid', 'name'], class_assigned }
  return (await app.service('user-profile').find({ query })).data
}
