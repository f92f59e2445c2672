import type { LoginResult } from '@records/people/login-result'
import { shutOut, type ShutOut } from '@records/people/shut-out'
import type { SiteConfig } from '@records/school/site-config'
import { errorCode } from '@/api/refusals'
import { app, socket } from '@/api/server-client'
import { authenticate, endSession } from '@/api/session'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { useBranding } from '@/mixins/BrandingMixin'
import { setAbilities } from '@/store/abilities'
import { useSession } from '@/store/session'
import { storage } from '@/store/storage'
import { isHostedRole } from '@/store/who'
import { withAlias } from './find-school'

export interface Credentials {
  username: string
  password: string
}

/** Where somebody signs in. */
export interface Place {
  school: SiteConfig
  /** The server's answer to `get-server-role`. */
  serverRole: string
}

export type Refusal =
  | 'Unable to Connect to Server'
  | 'Invalid User!'
  | 'User is inactive!'
  | 'Invalid username or password.'
  | 'Too many failed tries. Please wait a quarter of an hour.'
  | 'An error prevented login.'
  | ShutOut

const MOST_REPEATS = 2

/** Signs in, or says why not; after a refusal nobody is signed in. */
export async function signIn(credentials: Credentials, place: Place): Promise<Refusal | undefined> {
  for (let repeats = 0; ; repeats++) {
    if (!socket.connected) return 'Unable to Connect to Server'
    try {
      return await tryToSignIn(credentials, place)
    } catch (error) {
      if (errorCode(error) === 429) return 'Too many failed tries. Please wait a quarter of an hour.'
      console.warn('The sign-in failed', error)
      if (repeats === MOST_REPEATS) return 'An error prevented login.'
    }
  }
}

async function tryToSignIn(credentials: Credentials, place: Place): Promise<Refusal | undefined> {
  const { school } = place
  const username = withAlias(credentials.username, school.customer.licenceAlias)
  enterSchool(school)
  try {
    return await beginSession(await authenticate({ username, password: credentials.password }), place)
  } catch (error) {
    await endSession()
    if (errorCode(error) !== 401) throw error
    return whyRefused(username, school)
  }
}

/** Asked only now: whoever comes in does not wait for it. */
async function whyRefused(username: string, school: SiteConfig): Promise<Refusal> {
  const { data } = await app
    .service('users')
    .find({ query: { username: { $iLike: username }, site_uuid: school.uuid } })
  const [account] = data
  if (!account) return 'Invalid User!'
  return account.status ? 'Invalid username or password.' : 'User is inactive!'
}

/** The page takes on the school and its colours. */
export function enterSchool(school: SiteConfig): void {
  useSession().setSiteInfo({ siteUid: school.uuid, siteName: school.schoolName })
  useBranding().checkCustomerParentInfo(school)
}

export async function beginSession(answer: LoginResult, { school, serverRole }: Place): Promise<ShutOut | undefined> {
  const { user, role, abilities, isSchoolReady } = answer
  setAbilities(abilities)
  useSession().setUserLoggedInfo(answer)
  storage.set('user_role', role.title)
  storage.set('server_role', serverRole)

  const refusal = shutOut({
    role: role.title,
    hosted: isHostedRole(serverRole),
    isSchoolReady,
    syncData: school.customer.syncData,
  })
  if (refusal) {
    await endSession()
    return refusal
  }

  // The first screen does not wait for what only the school's records need.
  void useActivityLog().insertLog({ verb: 'login' })
  app
    .service('users')
    .patch(null, { loggedin: true, activity_status: 'active' }, { query: { uid: user.uid } })
    .catch((error) => console.warn('The account is not marked as signed in', error))
  return undefined
}
