/*
 * Koa middleware with which the hosted server answers the servers of schools. The path names the
 * school and the call, the body is the question. The key is checked first, then the name of the
 * call, then the form of the question, and only then does the handler from `schoolCalls` run.
 * Success goes back as `answer`, failure as a status with a `message`.
 */
import { BadRequest, FeathersError, GeneralError, NotAuthenticated, NotFound } from '@feathersjs/errors'
import { type TSchema, Type } from '@feathersjs/typebox'
import { DateTime } from '@records/stored'
import type { Context, Middleware } from 'koa'
import { clientAddress } from '../access/requests/client-address'
import { readBody } from '../access/requests/read-body'
import { isKeyOf } from '../access/secrets/keys'
import { limitTries } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import { checkValue, isImpossibleValue } from '../database/records'
import { SCHOOL_CALLS } from '../hosted/call-hosted-server'
import type { SchoolAnswer } from '../hosted/school-call'
import { handOverProduct, tellChecksums } from '../products/for-schools'
import { syncCalls } from './calls'

/** What a school's own server may ask of the hosted one, as JSON there and back. */
const schoolCalls = {
  product: handOverProduct,
  media: tellChecksums,
  ...syncCalls,
} satisfies Record<string, SchoolAnswer>

/**
 * `xmin` is PostgreSQL's number of the transaction that wrote this version of a row. It changes
 * with the next update, so `id` and `xmin` together name one version of a record.
 */
const Versions = Type.Array(Type.Object({ id: Type.Union([Type.Integer(), Type.String()]), xmin: Type.String() }))
/** More than any batch has. */
const MOST_RECORDS = 1000
const service = { serviceName: Type.String() }

/** The form of each question. */
const questions: Record<keyof typeof schoolCalls, TSchema> = {
  product: Type.Object({ productId: Type.String(), productVersion: Type.Optional(Type.String()) }),
  media: Type.Object({ paths: Type.Array(Type.String()) }),
  // An older server says nothing here, and is told to be updated.
  beginRun: Type.Object({}),
  rememberRuns: Type.Object({ runs: Type.Array(Type.String()) }),
  sendAgain: Type.Object(service),
  findMissingFiles: Type.Object({}),
  listChanges: Type.Object({ ...service, begunAt: DateTime, most: Type.Integer({ minimum: 1 }) }),
  readPiece: Type.Object({}),
  writePiece: Type.Object({ piece: Type.String() }),
  takeChanges: Type.Object({ ...service, rows: Type.Array(Type.Object({}), { maxItems: MOST_RECORDS }) }),
  markTravelled: Type.Object({ ...service, versions: Versions }),
}

export const answerSchools =
  (site: SiteServer): Middleware =>
  async (context, next) => {
    // Other requests, and all requests to a server that is not hosted, go on to the next
    // middleware untouched.
    if (!site.settings.hosted || context.method !== 'POST' || !context.path.startsWith(SCHOOL_CALLS)) return next()
    try {
      const [site_uuid = '', name = ''] = context.path.slice(SCHOOL_CALLS.length).split('/')
      // Before anything else, so that without the key nobody learns which calls exist, and no body
      // is read.
      await checkKey(site, context, site_uuid)
      // `hasOwn`, because a name such as `toString` would otherwise be found on the prototype.
      if (!Object.hasOwn(schoolCalls, name)) throw new NotFound('The hosted server does not know this call.')
      const answer = schoolCalls[name as keyof typeof schoolCalls]
      const question = await readBody(context, site.settings.fileBytes)
      checkValue(questions[name as keyof typeof schoolCalls], question, name)
      // The school is the one whose key was checked, taken from the path and not from the
      // question.
      context.body = { answer: await answer({ ...site, site_uuid }, question) }
    } catch (thrown) {
      const error = isImpossibleValue(thrown) ? new BadRequest('One of the values is not possible.') : thrown
      // Errors that were not meant for the caller are logged here in full, and the school gets a
      // general message with status 500.
      if (!(error instanceof FeathersError)) console.error(`${context.path} failed:`, error)
      const { code, message } =
        error instanceof FeathersError ? error : new GeneralError('The hosted server could not do this.')
      context.status = code
      context.body = { message }
    }
  }

async function checkKey({ database, settings }: SiteServer, context: Context, site_uuid: string): Promise<void> {
  const address = clientAddress(settings, context.get('X-Forwarded-For'), context.ip)
  const key = context.get('Authorization').replace(/^Bearer /, '')
  // A wrong key becomes `undefined`, so that `limitTries` gets no result for it. Tries are kept by
  // address.
  const isKey = await limitTries(
    database,
    { kind: 'school key', address },
    async () => (await isKeyOf(database, site_uuid, key)) || undefined,
  )
  if (!isKey) throw new NotAuthenticated("The hosted server does not know this school's key.")
}
