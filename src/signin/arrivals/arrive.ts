import type { LoginResult } from '@records/people/login-result'
import type { SiteConfig } from '@records/school/site-config'
import { app } from '@/api/server-client'
import { authenticate } from '@/api/session'
import type { ScreenParameters } from '@/store/screen-parameters'
import { aliasOf, findSchool, schoolOfAlias } from '../find-school'
import { beginSession, enterSchool } from '../sign-in'

/** Each way in answers why the person is not signed in, if so. */
type Arrival = Promise<string | undefined>

const NOT_VALID = 'This link is not valid.'

/** The school's partner vouches for one of its people. */
export async function checkPartner({
  schoolId,
  app_key,
  app_token,
  username,
}: ScreenParameters['partnerlogin']): Arrival {
  if (!schoolId || !app_key || !app_token || !username) return NOT_VALID
  const school = await findSchool({ keydata: { partnerInfo: { app_key, app_token } }, site_uuid: schoolId })
  if (!school?.partnerInfo?.is_active) return NOT_VALID
  return enter(school, () =>
    authenticate({ strategy: 'partner', username: username.toLowerCase(), schoolId, app_key, app_token }),
  )
}

/** Another site hands over a token that this server gave to the person. */
export async function fetchUserDetails({
  accessToken,
  siteUid,
  ...given
}: ScreenParameters['thirdPartyLogin']): Arrival {
  const username = decodeURIComponent(given.username ?? '').trim()
  const school = aliasOf(username) && (await schoolOfAlias(aliasOf(username)))
  if (!school) return NOT_VALID
  return enter(school, async () => {
    const query = { username, site_uuid: siteUid, accessToken }
    const details = await app.service('third-party-user-details').find({ query })
    // Whoever is shut out is refused here, with the reason.
    return authenticate({ strategy: 'jwt', accessToken: details.accessToken })
  })
}

async function enter(school: SiteConfig, prove: () => Promise<LoginResult>): Arrival {
  const serverRole = await app.service('get-server-role').find()
  enterSchool(school)
  return beginSession(await prove(), { school, serverRole })
}
