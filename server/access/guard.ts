import { BadRequest, Conflict, FeathersError, Forbidden, GeneralError, NotAuthenticated } from '@feathersjs/errors'
import type { HookContext, NextFunction } from '@feathersjs/feathers'
import type { SiteServer } from '../site-server'
import { mayCall } from './access'
import { type Caller, findCaller, type OpenCall } from './caller'

/** Screens ask these again and again by themselves. */
const polls = new Set(['who-is-online', 'media'])

/** Every call of a client comes through here: who calls, for which school, and is it allowed? */
export const guardCalls = ({ database, settings }: SiteServer) =>
  async function guard(context: HookContext, next: NextFunction): Promise<void> {
    const { path, method } = context
    const call = context.params as OpenCall
    const { connection } = call
    if (path === 'authentication') {
      connection.signingIn = next().finally(() => delete connection.signingIn)
      return connection.signingIn
    }
    await connection.signingIn?.catch(() => undefined)
    if (!polls.has(path)) connection.activeAt = Date.now()

    const { session } = connection
    const caller = session && (await findCaller(database, session, settings.hosted))
    if (session && !caller) {
      delete connection.session
      throw new NotAuthenticated('This session has ended')
    }
    if (!mayCall(caller, path, method)) {
      throw caller
        ? new Forbidden(`Your role may not do this (${path} ${method})`)
        : new NotAuthenticated('Sign in first')
    }
    if (caller?.shutOut && !(path === 'defs' && method === 'find')) {
      throw new Forbidden(caller.shutOut)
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
    const { code = '', message } = error as { code?: string; message: string }
    if (code === '23505') throw new Conflict('There is one already')
    if (code.startsWith('22')) throw new BadRequest(message)
    console.error(`${context.path} ${context.method} failed:`, error)
    throw new GeneralError('The server could not do this')
  }
}
