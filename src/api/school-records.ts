import type { DefRecord, KeyId } from '@records/def-record'
import type { UserProfile } from '@records/user-profile'
import { useSession } from '@/store/session'
import { app } from './server-client'

/** The school's record of one kind; undefined when it has none. */
export async function findDefinition<Kind extends KeyId>(keyid: Kind): Promise<DefRecord<Kind> | undefined> {
  const { data } = await app.service('defs').find({ query: { keyid } })
  return data[0] as DefRecord<Kind> | undefined
}

/** The profile of whoever is signed in. */
export async function findOwnProfile(): Promise<UserProfile | undefined> {
  const { data } = await app.service('user-profile').find({ query: { user_uid: useSession().auth.user?.uid } })
  return data[0]
}
