/*
 * Signs in the holder of a token, provided that the call names that person and is made for that
 * person's own site. The session then begins as it does for the other ways in. A server that is
 * not hosted refuses every call.
 */
import { NotAuthenticated } from '@feathersjs/errors'
import type { OpenCall } from '../access/caller'
import { limitTries } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import { beginSession, findByToken } from './sessions'

/** Signs people in who come from another site with a token that they were given here. */
export const thirdPartyUserDetails = (site: SiteServer) => ({
  async find({ query: { username, accessToken }, site_uuid, connection }: OpenCall) {
    const { database, settings, tokenSecret } = site
    const name = String(username).toLowerCase()
    // A mismatch counts as a failed sign-in for the name that was sent.
    const account = settings.hosted
      ? await limitTries(database, { kind: 'sign-in', account: name, address: connection.address }, async () => {
          const holder = await findByToken(database, tokenSecret, accessToken)
          return holder?.username === name && holder.site_uuid === site_uuid ? holder : undefined
        })
      : undefined
    if (!account) throw new NotAuthenticated('This token was not given to this person')
    return beginSession(site, connection, account)
  },
})
