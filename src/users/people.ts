/*
 * Looks up who is signed in, the title of a role and the records of a person, and leads back from
 * a person's screen. A person is made of two records, a profile and an account, joined by the same
 * uid. The lookups by uid throw when nothing is found, so callers need not check for undefined.
 */
import type { User } from '@records/people/user'
import { app } from '@/api/server-client'
import type { ScreenParameters } from '@/store/screen-parameters'
import { openScreen } from '@/store/screens'
import { useSession } from '@/store/session'

/** Whoever is signed in, with the title of the role. */
export function me() {
  const { auth, userLoggedInfo } = useSession()
  return { uid: auth.user?.uid ?? '', role: userLoggedInfo?.role.title ?? '' }
}

export async function getRoleName(uid: string): Promise<string> {
  const [role] = (await app.service('roles').find({ query: { $select: ['title'], uid } })).data
  if (!role) throw new Error(`There is no role ${uid}`)
  return role.title
}

export type Account = Pick<User, 'id' | 'username' | 'uid' | 'passcode' | 'status' | 'password_recovery'>

export async function findPerson(uid: string) {
  // Has to name the same fields as Account: a field missing here would be typed as present but not
  // asked for.
  const $select = ['id', 'username', 'uid', 'passcode', 'status', 'password_recovery']
  const [profiles, accounts] = await Promise.all([
    app.service('user-profile').find({ query: { user_uid: uid } }),
    app.service('users').find({ query: { $select, uid } }),
  ])
  const [profile] = profiles.data
  const account: Account | undefined = accounts.data[0]
  if (!profile || !account) throw new Error(`There is no person ${uid}`)
  return { profile, account }
}

/** Back to where a person was chosen. */
export function moveBack({ from }: ScreenParameters['viewUser']): Promise<void> {
  // Apart from 'issueLC', `from` is the role tile whose list was open, and the users screen gets
  // it back to show that list again.
  return from === 'issueLC' ? openScreen('issueLC', { replace: true }) : openScreen('users', { with: from })
}
