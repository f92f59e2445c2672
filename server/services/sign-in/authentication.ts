import { NotAuthenticated, TooManyRequests } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { findCaller, type OpenCall } from '../../access/caller'
import { limitTries } from '../../access/failed-tries'
import { beginSession, type Credentials, findByPartner, findByPassword, findByToken } from '../../access/sign-in'
import type { SiteServer } from '../../site-server'

/** Signs people in, on the connection that the call comes from, and out again. */
export const authentication = ({ database, settings, tokenSecret }: SiteServer) => {
  const waysIn = new Map<unknown, (credentials: Credentials) => ReturnType<typeof findByPassword>>([
    ['local', (credentials) => findByPassword(database, credentials)],
    ['partner', (credentials) => findByPartner(database, credentials)],
    ['jwt', ({ accessToken }) => findByToken(database, tokenSecret, accessToken)],
  ])

  return {
    async create(credentials: Credentials, { connection }: OpenCall) {
      const { strategy, username } = credentials
      const find = waysIn.get(strategy)
      if (!find) throw new NotAuthenticated('There is no such way to sign in')
      const account =
        strategy === 'jwt'
          ? await find(credentials)
          : await limitTries(database, { account: String(username), address: connection.address }, () =>
              find(credentials),
            ).catch((error) => {
              // The login screen would try again at once after any other error.
              throw error instanceof TooManyRequests ? new NotAuthenticated(error.message) : error
            })
      if (!account) throw new NotAuthenticated('Invalid username or password.')

      const answer = await beginSession(database, tokenSecret, connection, account)
      // The login screen tells people why they may not come in. A stored token is refused, which leads to that screen.
      if (strategy === 'jwt' && connection.session) {
        const caller = await findCaller(database, connection.session, settings.hosted)
        if (!caller || caller.shutOut) {
          delete connection.session
          throw new NotAuthenticated(caller?.shutOut)
        }
      }
      return answer
    },

    async remove(_id: NullableId, { connection }: OpenCall) {
      delete connection.session
      return {}
    },
  }
}
