import type { LoginResult } from '@records/people/login-result'
import { shutOut, type ShutOut } from '@records/people/shut-out'
import type { SiteConfig } from '@records/school/site-config'
import { errorCode } from '@/api/refusals'
import { findDefinition } from '@/api/school-records'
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
      await endSession()
      const code = errorCode(error)
      if (code === 401) return 'Invalid username or password.'
      if (code === 429) return 'Too many failed tries. Please wait a quarter of an hour.'
      console.warn('The sign-in failed', error)
      if (repeats === MOST_REPEATS) return 'An error prevented login.'
    }
  }
}

async function tryToSignIn(credentials: Credentials, place: Place): Promise<Refusal | undefined> {
  const { school } = place
  const username = withAlias(credentials.username, school.customer.licenceAlias)
  const { data } = await app
    .service('users')
    .find({ query: { username: { $iLike: username }, site_uuid: school.uuid } })
  const [account] = data
  if (!account) return 'Invalid User!'
  if (!account.status) return 'User is inactive!'

  enterSchool(school)
  return beginSession(await authenticate({ username, password: credentials.password }), place)
}

/** The page takes on the school and its colours. */
export function enterSchool(school: SiteConfig): void {
  useSession().setSiteInfo({ siteUid: school.uuid, siteName: school.schoolName })
  useBranding().checkCustomerParentInfo(school)
}

export async function beginSession(answer: LoginResult, { school, serverRole }: Place): Promise<ShutOut | undefined> {
  const { user, role, abilities } = answer
  setAbilities(abilities)
  useSession().setUserLoggedInfo(answer)
  storage.set('user_role', role.title)
  storage.set('server_role', serverRole)

  const status = await findDefinition('status')
  const refusal = shutOut({
    role: role.title,
    hosted: isHostedRole(serverRole),
    isSchoolReady: status?.keydata.isSchoolReady,
    syncData: school.customer.syncData,
  })
  if (refusal) {
    await endSession()
    return refusal
  }

  await app.service('users').patch(null, { loggedin: true, activity_status: 'active' }, { query: { uid: user.uid } })
  await useActivityLog().insertLog({ verb: 'login' })
  return undefined
}
