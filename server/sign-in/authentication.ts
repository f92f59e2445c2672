import { NotAuthenticated, TooManyRequests } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { type Connection, findCaller, type OpenCall } from '../access/caller'
import { limitTries } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import { endSetUp } from '../school/set-up-window'
import {
  beginSession,
  type Credentials,
  endSession,
  findByPartner,
  findByPassword,
  findByToken,
  whyRefused,
} from './sessions'

const waysIn = new Map<unknown, typeof findByPassword>([
  ['local', findByPassword],
  ['partner', findByPartner],
])

/** Signs people in, on the connection that the call comes from, and out again. */
export const authentication = (site: SiteServer) => {
  const { database, settings, tokenSecret, presence } = site

  /** Whoever is shut out comes in all the same, so that the login screen can read why. */
  async function signIn(credentials: Credentials, connection: Connection) {
    const find = waysIn.get(credentials.strategy)
    if (!find) throw new NotAuthenticated('There is no such way to sign in')
    const who = { account: String(credentials.username).toLowerCase(), address: connection.address }
    const account = await limitTries(database, { kind: 'sign-in', ...who }, () => find(database, credentials)).catch(
      (error) => {
        // The login screen would try again at once after any other error.
        throw error instanceof TooManyRequests ? new NotAuthenticated(error.message) : error
      },
    )
    if (!account) throw new NotAuthenticated('Invalid username or password.')
    await endSetUp(database)
    return beginSession(site, connection, account)
  }

  /** A refused token leads to the login screen, which shows the message. */
  async function renew(token: unknown, connection: Connection) {
    const account = await findByToken(database, tokenSecret, token)
    const answer = account && (await beginSession(site, connection, account))
    const caller = answer && connection.session && (await findCaller(database, connection.session, settings.hosted))
    if (caller && !caller.shutOut) return answer
    presence.signOut(connection)
    throw new NotAuthenticated(caller?.shutOut ?? (await whyRefused(database, tokenSecret, token)))
  }

  return {
    create: (credentials: Credentials, { connection }: OpenCall) =>
      credentials.strategy === 'jwt' ? renew(credentials.accessToken, connection) : signIn(credentials, connection),

    async remove(_id: NullableId, { connection }: OpenCall) {
      await endSession(site, connection)
      return {}
    },
  }
}
