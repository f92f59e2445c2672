import {
  BadRequest,
  Conflict,
  FeathersError,
  Forbidden,
  GeneralError,
  NotAuthenticated,
  NotFound,
} from '@feathersjs/errors'
import type { Application, HookContext, NextFunction } from '@feathersjs/feathers'
import { checkQuerySize } from '../database/bounds'
import { isDuplicate, isImpossibleValue } from '../database/records'
import { mayCall } from './access'
import { type Caller, type OpenCall } from './caller'
import { knownCaller, lookUpCaller } from './sessions/look-ups'
import type { SiteServer } from './site-server'
import { checkForm } from './well-formed'

/** Screens ask these again and again by themselves. */
const polls = new Set(['who-is-online', 'media'])

/** What somebody may still read whom a stopped term keeps out: the reason, and the school's name. */
const openToAll: unknown[] = ['status', 'site_config']

/** A path is the whole name of a service. The library's own search stumbles over names such as "__proto__". */
export function guardPaths(app: Application): void {
  const lookup = app.lookup.bind(app)
  app.lookup = (path) => {
    if (!Object.hasOwn(app.services, path)) throw new NotFound('There is no such service')
    return lookup(path)
  }
}

/** Every call of a client comes through here: who calls, for which school, and is it allowed? */
export const guardCalls = (site: SiteServer) =>
  async function guard(context: HookContext, next: NextFunction): Promise<void> {
    const { path, method } = context
    const call = context.params as OpenCall
    const { connection } = call
    checkForm(context)
    checkQuerySize(call.query, path)
    if (path === 'authentication') return next()
    if (!polls.has(path)) connection.activeAt = Date.now()

    const { session } = connection
    const asksWhoIsOnline = path === 'who-is-online' && method !== 'patch'
    const caller = session && (await ((asksWhoIsOnline && knownCaller(session)) || lookUpCaller(site, session)))
    if (session && !caller) {
      if (connection.session === session) site.presence.signOut(connection)
      throw new NotAuthenticated('This session has ended')
    }
    if (caller?.shutOut && !(path === 'defs' && method === 'find' && openToAll.includes(call.query.keyid))) {
      throw new Forbidden(caller.shutOut, { shutOut: true })
    }
    if (!mayCall(caller, path, method)) {
      throw caller
        ? new Forbidden(`Your role may not do this (${path} ${method})`)
        : new NotAuthenticated('Sign in first')
    }
    call.caller = caller
    call.site_uuid = takeSite(context, caller)
    await next()
  }

/** The school comes from the account. What a client sends is taken away, and refused where it names another school. */
function takeSite(context: HookContext, caller: Caller | undefined): string | undefined {
  const sent = [context.params.query, context.data].flatMap((part) => {
    const site = part?.site_uuid
    if (part) delete part.site_uuid
    return site ?? []
  })
  if (caller && sent.some((site) => site !== caller.site_uuid)) throw new Forbidden('This belongs to another school')
  if (sent.some((site) => typeof site !== 'string')) throw new BadRequest('A school is named by its id')
  return caller?.site_uuid ?? sent[0]
}

/** Clients learn the class and the reason of an error; what only this program understands stays in its log. */
export async function explainErrors(context: HookContext, next: NextFunction): Promise<void> {
  try {
    await next()
  } catch (error) {
    if (error instanceof FeathersError) throw error
    if (isDuplicate(error)) throw new Conflict('There is one already')
    if (isImpossibleValue(error)) throw new BadRequest('One of the values is not possible')
    console.error(`${context.path} ${context.method} failed:`, error)
    throw new GeneralError('The server could not do this')
  }
}
