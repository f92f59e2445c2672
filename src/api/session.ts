import type { HookContext, NextFunction } from '@feathersjs/feathers'
import type { LoginResult } from '@records/people/login-result'
import { SESSION_ENDED } from '@records/people/shut-out'
import { useCourses } from '@/store/courses'
import { refusedSession } from '@/store/refused-session'
import { forgetHandedOver } from '@/store/screens'
import { useSession } from '@/store/session'
import { forgetPerson } from '@/store/storage'
import { forgetCourseTrees } from './products'
import { errorCode, isSessionRefused } from './refusals'
import { client, socket } from './server-client'
import { within } from './within'

const SIGN_IN_TIMEOUT = 30_000
const SIGN_OUT_TIMEOUT = 3_000

/** Signs in with a name and a password, in the way that `strategy` names, or again with the stored token. */
export async function authenticate(credentials?: Record<string, string>): Promise<LoginResult> {
  const answer = (await within(
    SIGN_IN_TIMEOUT,
    credentials ? client.authenticate({ strategy: 'local', ...credentials }) : showToken(),
  )) as LoginResult
  const session = useSession()
  session.setAuth(answer.user)
  session.setAuthToken(answer.accessToken)
  return answer
}

/** Again where the line breaks behind it: nobody is signed out for loading a page on a poor one. */
async function showToken(): Promise<unknown> {
  try {
    return await client.reAuthenticate()
  } catch (error) {
    if (errorCode(error) || socket.connected) throw error
    return showToken()
  }
}

/**
 * Ends the session on this device, whatever the server says: a shared computer must not stay signed in.
 * Answers whether the server was told.
 */
export async function endSession(): Promise<boolean> {
  // At once: a link that signs somebody in may hand its own parameters over before the server has answered.
  forgetHandedOver()
  const told = await tellServer()
  await client.authentication.reset()
  forgetPerson()
  useSession().$reset()
  useCourses().forgetPerson()
  forgetCourseTrees()
  if (!told) startNewConnection()
  return told
}

async function tellServer(): Promise<boolean> {
  const isKnownToServer = Boolean(client.get('authentication'))
  if (!isKnownToServer) return true
  if (!socket.connected) return false
  try {
    await within(SIGN_OUT_TIMEOUT, client.logout())
    return true
  } catch (error) {
    console.warn('The server could not be told of the sign-out', error)
    return false
  }
}

/** Calls that wait for the lost connection would sign in again with the old token, so they are never sent. */
function startNewConnection(): void {
  socket.sendBuffer = []
  socket.disconnect().connect()
}

/** Looks after the session whenever a call is refused for the want of one. The root layout then opens the login screen. */
export function watchSession(): void {
  client.hooks({ around: { all: [noticeRefusal] } })
  client.on('authenticated', () => (refusedSession.value = undefined))
}

async function noticeRefusal({ path, data }: HookContext, next: NextFunction): Promise<void> {
  try {
    await next()
  } catch (error) {
    // The login screen has refusals of its own, and reads their reasons itself.
    if (isSessionRefused(error) && useSession().auth.user && location.hash !== '#/') {
      if (path !== 'authentication') await renewSession()
      else if (data?.strategy === 'jwt') refusedSession.value ??= (error as Error).message
    }
    throw error
  }
}

let renewal: Promise<unknown> | undefined

/** The stored token may still be good: the server was restarting, or another tab has signed in anew. If not, its refusal says why. */
function renewSession(): Promise<unknown> {
  renewal ??= client
    .reAuthenticate(true)
    .catch((error) => {
      if (isSessionRefused(error)) refusedSession.value ??= SESSION_ENDED
    })
    .finally(() => (renewal = undefined))
  return renewal
}

/**
 * The tabs of a browser share one session. When another tab signs somebody else in, or signs out, this one starts
 * afresh: it would show one person's records and write down another's. After a sign-out the player stays until its next
 * call is refused, so that the exercise on screen is not lost.
 */
window.addEventListener('storage', function followOtherTab({ key, newValue }) {
  const own = useSession().auth.user?.uid
  if (key !== 'store-session' || !own) return
  const { auth } = JSON.parse(newValue ?? '{}') as Partial<ReturnType<typeof useSession>>
  const isPlaying = location.hash.startsWith('#/ex-content-page')
  const isOthers = auth?.user ? auth.user.uid !== own : !isPlaying
  if (!isOthers) return
  // The other tab goes on writing. A second reload would break the first one off, which some browsers do not survive.
  window.removeEventListener('storage', followOtherTab)
  location.reload()
})
