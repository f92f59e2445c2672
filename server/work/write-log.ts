/*
 * Checks a new log and stores it, or answers with the equal one that is there already. The actor
 * and the site come from the caller and not from the body, and verb, role, uid and form are
 * checked before anything is written. Attempts then go to writeAttempt, while other logs are
 * inserted here; a duplicate from either leads to findEqual. The page check also serves changes to
 * book logs.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { logForms, withPossibleTimes } from '@records/work/log-forms'
import { NEVER_LOST } from '@records/work/never-lost'
import { type BookOutcome, type UserLog, VERBS } from '@records/work/user-log'
import { withHarmlessWriting } from '@records/work/written-answer'
import type { Caller } from '../access/caller'
import { mayWrite } from '../access/log-writers'
import type { Values } from '../access/record-service'
import { isUuid } from '../access/well-formed'
import type { Database } from '../database/connection'
import { checkValue, insertRecord, isDuplicate, visibleColumns } from '../database/records'
import { anyOf, sql } from '../database/sql'
import { tables } from '../database/tables'
import { doneAt } from './done-at'
import { type NewAttempt, writeAttempt } from './write-attempt'

/** Keeps a log that has the form of its verb and comes from somebody who may write it. */
export async function writeLog(database: Database, body: Values, caller: Caller): Promise<UserLog> {
  const { uid, target = null, context = null, session_uid } = body
  const outcome = withPossibleTimes(withHarmlessWriting(body.outcome ?? null))
  // Taking the verb from the list, not from the body, gives it the narrow type that logForms is
  // indexed with.
  const verb = VERBS.find((known) => known === body.verb)
  if (!verb) throw new BadRequest('There is no such verb')
  if (!mayWrite(caller, verb)) throw new Forbidden(`Your role writes no "${verb}"`)
  if (uid !== undefined && !isUuid(uid)) throw new BadRequest('The uid of a log is a UUID')

  const { uid: actor, site_uuid } = caller
  // A sitting without an id is none: it would gather the logs of everybody who has one.
  const log = { uid, actor, site_uuid, verb, target, context, outcome, session_uid: session_uid || null }
  checkValue(logForms[verb], log, verb)
  if (verb === 'readBook') await checkPages(database, log)
  try {
    // The await matters: without it a rejection would pass by the catch below, and a repeated
    // attempt would fail instead of returning its log.
    if (verb === 'attemptAssignment') return await writeAttempt(database, log as NewAttempt, body.createdAt, caller)
    // Only the verbs in NEVER_LOST may claim a time, bounded by the age of the account.
    const createdAt = NEVER_LOST.includes(verb) ? doneAt(body.createdAt, await joinedAt(database, caller)) : undefined
    return await insertRecord<UserLog>(database, tables.user_logs, { ...log, createdAt })
  } catch (error) {
    // If the uid is taken by a log of another actor, nothing equal is found and the duplicate
    // error goes on to the client.
    const known = isDuplicate(error) && (await findEqual(database, log))
    if (known) return known
    throw error
  }
}

/** When the account was made: nobody has done anything before. */
async function joinedAt(database: Database, { uid }: Caller): Promise<string> {
  const [account] = await database.rows<{ createdAt: string }>(sql`SELECT "createdAt" FROM users WHERE uid = ${uid}`)
  return String(account?.createdAt)
}

/** The log that the server has already: sent again after a lost answer, or begun in another window. */
async function findEqual(database: Database, { uid, actor, verb, target, context }: Values) {
  const isSame = [sql`uid = ${uid}`]
  // For a book either condition is enough: the same uid, or the same target and assetId under
  // another uid.
  if (verb === 'readBook') {
    const { assetId } = context as { assetId?: string }
    isSame.push(sql`verb = 'readBook' AND target = ${target} AND context ->> 'assetId' = ${assetId}`)
  }
  const [log] = await database.rows<UserLog>(sql`
    SELECT ${visibleColumns(tables.user_logs)} FROM user_logs WHERE actor = ${actor} AND ${anyOf(isSame)}`)
  return log
}

export async function checkPages(database: Database, { context, outcome }: Pick<UserLog, 'context' | 'outcome'>) {
  const { assetId } = context as { assetId?: string }
  const [book] = await database.rows<{ pages: unknown[] | null }>(sql`
    SELECT content #> '{content,epage,options,content,0,book,pages}' AS pages FROM assets
    WHERE asset_uid = ${assetId} ORDER BY "updatedAt" DESC LIMIT 1`)
  // A book that is not found or lists no pages sets no limit. With 10 pages, 10 records pass and
  // 11 are refused.
  if (book?.pages && (outcome as BookOutcome).pagesRecord.length > book.pages.length) {
    throw new BadRequest('The book has fewer pages')
  }
}
