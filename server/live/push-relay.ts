/*
 * Answers requests for one path and passes all others on. The middleware sets the headers and
 * turns refusals into responses, while `relay` checks the caller, builds the message and sends it.
 * A refusal is thrown as a Feathers error, whose code becomes the HTTP status.
 */
import { BadGateway, BadRequest, FeathersError, Forbidden, NotAuthenticated, NotImplemented } from '@feathersjs/errors'
import type { Context, Middleware } from 'koa'
import { findCaller } from '../access/caller'
import { readBody } from '../access/requests/read-body'
import type { SiteServer } from '../access/site-server'
import { sessionOf } from '../sign-in/sessions'

/** Hands a manager's push message on to the push service. Its key and the phone's token never leave the settings. */
export const relayPushMessages =
  (site: SiteServer): Middleware =>
  async (context, next) => {
    if (context.path !== '/fcm/send') return next()
    // The page may have come from another port, or from the phone itself.
    context.set({ 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': 'Authorization, Content-Type' })
    // Koa would answer 404 if nothing were set. This stands for a message that was sent, and also
    // answers the browser's OPTIONS request, which ends at the next line.
    context.status = 204
    if (context.method !== 'POST') return
    try {
      await relay(site, context)
    } catch (error) {
      // Only refusals are put into words for the client; an unexpected error goes on to Koa.
      if (!(error instanceof FeathersError)) throw error
      context.status = error.code
      context.body = error.message
    }
  }

async function relay({ database, settings, tokenSecret }: SiteServer, context: Context): Promise<void> {
  const session = sessionOf(tokenSecret, context.get('Authorization').replace(/^Bearer /, ''))
  const caller = session && (await findCaller(database, session, settings.hosted))
  if (!caller) throw new NotAuthenticated('Sign in first.')
  if (caller.kind !== 'manager' || caller.shutOut) throw new Forbidden('Your role may not send notifications.')
  const { sendUrl, serverKey, targetToken, title, body } = settings.push
  if (!sendUrl) throw new NotImplemented('This server knows no push service.')

  const { notification, data } = (await readBody(context, 8192)) ?? {}
  // An empty text falls back to the one of the settings too, while a number such as 5 gets past
  // this line and is refused by the next.
  const text = notification?.body || body
  if (typeof text !== 'string') throw new BadRequest('A message is a text.')
  const message = {
    notification: { title, body: text, sound: 'default', click_action: 'FCM_PLUGIN_ACTIVITY', icon: 'fcm_push_icon' },
    data: data ?? { test: 'test1' },
    to: targetToken,
    priority: 'high',
    restricted_package_name: '',
  }
  // A failed connection and a wait of more than 20 seconds both end as undefined, so they become a
  // 502 like a refusal, only with other words.
  const answer = await fetch(sendUrl, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `key=${serverKey}` },
    body: JSON.stringify(message),
    signal: AbortSignal.timeout(20_000),
  }).catch(() => undefined)
  if (!answer?.ok) throw new BadGateway(`The push service ${answer ? 'refused the message' : 'cannot be reached'}.`)
}
