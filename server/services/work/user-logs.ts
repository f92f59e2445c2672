/*
 * Serves the logs of what people do, such as attempts at assignments and reading in books, and the
 * notices for the login screen. Reading splits by caller: without one there are notices alone,
 * with one either the time spent or the record service. Creating inserts the row directly and
 * answers a repeated log with the stored one. Changing touches nothing but the outcome, and how
 * much of it depends on whether the caller is the log's actor or evaluates it.
 */
import { BadRequest, Forbidden, NotAuthenticated } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { type AttemptOutcome, BookOutcome, type UserLog } from '@records/user-log'
import type { Call, OpenCall } from '../../access/caller'
import { checkValue, insertRecord, visibleColumns } from '../../database/records'
import { anyOf, sql } from '../../database/sql'
import { tables } from '../../database/tables'
import type { SiteServer } from '../../site-server'
import { recordService, type Values } from '../record-service'
import { timeSpent } from './time-spent'

export const userLogs = (site: SiteServer) => {
  const { database } = site
  const service = recordService<UserLog>(site, tables.user_logs, {
    patch: async (changes, log, { caller }) => {
      // Stands before the question of who is calling, so the page limit holds for the reader and
      // for anybody else.
      if (log.verb === 'readBook') await checkPages(site, log.context, changes.outcome)
      // Comes before the test for managers: in their own logs, they too are bound by ownOutcome.
      if (log.actor === caller.uid) return { outcome: ownOutcome(log, changes.outcome) }
      if (caller.kind !== 'manager' && !(await isAuthor(log.target, caller.uid))) {
        throw new Forbidden('Only the teacher of the assignment evaluates it')
      }
      // Returning outcome alone drops whatever else was sent, so verb, target and actor of a log
      // stay as they are.
      return { outcome: changes.outcome }
    },
  })

  async function isAuthor(assignment: unknown, uid: string) {
    const own = await database.rows(sql`SELECT FROM assignment WHERE uid = ${assignment} AND created_by = ${uid}`)
    return own.length > 0
  }

  /** The log that the server has already: sent again after a lost answer, or begun in another window. */
  async function findEqual({ uid, actor, verb, target, context }: Values) {
    // A book is also recognised by target and asset, because a second window sends a uid of its
    // own. The actor is demanded in either case, so nobody is handed another person's log by its
    // uid.
    const isSame = [sql`uid = ${uid}`]
    if (verb === 'readBook') {
      const { assetId } = context as { assetId?: string }
      isSame.push(sql`verb = 'readBook' AND target = ${target} AND context ->> 'assetId' = ${assetId}`)
    }
    const [log] = await database.rows<UserLog>(sql`
      SELECT ${visibleColumns(tables.user_logs)} FROM user_logs WHERE actor = ${actor} AND ${anyOf(isSame)}`)
    return log
  }

  return {
    ...service,

    async find(call: OpenCall) {
      if (!call.caller) return findNotification(site, call)
      // The presence of type in the query decides, whatever its value.
      return 'type' in call.query ? timeSpent(site, call as Call) : service.find(call as Call)
    },

    async create(body: Values, { caller, site_uuid }: Call) {
      if (body.verb === 'notification') throw new Forbidden('The server itself writes notices')
      // Picks the fields one by one. Actor and school come from the call, so nobody can write a
      // log in another's name, and a createdAt in the body is ignored.
      const { uid, verb, target, context, outcome, session_uid } = body
      if (uid !== undefined && !isUuid(uid)) throw new BadRequest('The uid of a log is a UUID')
      if (verb === 'readBook') await checkPages(site, context, outcome)
      // An empty visit is none: it would gather the logs of everybody who has one.
      const log = {
        uid,
        verb,
        target,
        context,
        outcome,
        session_uid: session_uid || null,
        actor: caller.uid,
        site_uuid,
      }
      try {
        // Inserts first and searches after a failure. Searching first would let two equal requests
        // at the same moment both find nothing.
        return await insertRecord<UserLog>(database, tables.user_logs, log)
      } catch (error) {
        // 23505 is PostgreSQL's code for a broken unique constraint. If no equal log of this actor
        // turns up, the clash has another cause and the error goes on to the caller.
        const known = (error as { code?: string }).code === '23505' && (await findEqual(log))
        if (known) return known
        throw error
      }
    },

    /** Gives learners an exam again. */
    async remove(_id: NullableId, { query, caller, site_uuid }: Call) {
      const { actor, target, verb } = query
      // Both names must be strings that are not empty, since a query can also carry objects or
      // lack them, and the verb is fixed so that no other logs can be deleted this way.
      if (![actor, target].every((name) => name && typeof name === 'string') || verb !== 'attemptAssignment') {
        throw new BadRequest('Whose attempts at which assignment?')
      }
      // Trainers are held to assignments that they made; this method asks nothing more of other
      // callers.
      if (caller.kind === 'trainer' && !(await isAuthor(target, caller.uid))) {
        throw new Forbidden('This assignment belongs to somebody else')
      }
      // Deletes the learner's attempts at this assignment together and answers with their ids, or
      // with an empty list if there were none.
      return database.rows(sql`
        DELETE FROM user_logs
        WHERE site_uuid = ${site_uuid} AND actor = ${actor} AND target = ${target} AND verb = ${verb}
        RETURNING id`)
    },
  }
}

/**
 * Tests the form alone, 8-4-4-4-12 hexadecimal digits in either case, and not the version of the
 * UUID.
 */
const isUuid = (value: unknown) => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(String(value))

/** What people may change in their own logs: the pages of a book, and that an older attempt no longer waits for marks. */
function ownOutcome({ verb, outcome }: UserLog, sent: unknown): unknown {
  if (verb === 'readBook') return sent
  if (verb !== 'attemptAssignment') throw new Forbidden('This log stays as it is')
  const stored = outcome as AttemptOutcome
  const { comments, isEvaluated } = sent as AttemptOutcome
  // Works in one direction: pending may become complete, but complete does not go back.
  const isDone = stored.isEvaluated === 'pending' && isEvaluated === 'complete'
  // Starts from the stored outcome, so anything else in the sent one is ignored. Comments are
  // replaced if sent, even by an empty text.
  return { ...stored, ...(comments !== undefined && { comments }), ...(isDone && { isEvaluated }) }
}

async function checkPages({ database }: SiteServer, context: unknown, outcome: unknown): Promise<void> {
  // Comes first because the code below takes it for granted that pagesRecord is there.
  checkValue(BookOutcome, outcome, 'outcome')
  const { assetId } = context as { assetId?: string }
  const [book] = await database.rows<{ pages: unknown[] | null }>(sql`
    SELECT content #> '{content,epage,options,content,0,book,pages}' AS pages FROM assets
    WHERE asset_uid = ${assetId} ORDER BY "updatedAt" DESC LIMIT 1`)
  // For a book of 10 pages, 10 entries pass and 11 are refused. Where the asset or its pages are
  // not found, there is no limit to hold to.
  if (book?.pages && (outcome as BookOutcome).pagesRecord.length > book.pages.length) {
    throw new BadRequest('The book has fewer pages')
  }
}

/** What the hosted server has to say to everybody who opens the login screen. */
async function findNotification({ database }: SiteServer, { query }: OpenCall) {
  if (query.verb !== 'notification') throw new NotAuthenticated('Sign in first')
  const data = await database.rows(sql`
    SELECT id, context FROM user_logs WHERE verb = 'notification' AND context @> '{"flag": true}'
    ORDER BY "updatedAt" DESC`)
  // Has the shape of a Feathers page, with all notices on the one page.
  return { total: data.length, limit: data.length, skip: 0, data }
}
