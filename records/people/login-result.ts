import type { User } from './user'

/** What a successful sign-in answers. */
export interface LoginResult {
  accessToken: string
  user: Pick<
    User,
    'id' | 'uid' | 'username' | 'status' | 'loggedin' | 'activity_status' | 'password_recovery' | 'site_uuid'
  >
  role: { id: number; title: string }
  abilities: { action: string; subject: string }[]
  /** The menu entries that the role opens. */
  userPermission: string[]
  /** False while the term is stopped; null where the school keeps no terms. */
  isSchoolReady: boolean | null
}
