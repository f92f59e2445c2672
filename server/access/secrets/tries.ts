import { TooManyRequests } from '@feathersjs/errors'
import type { Database } from '../../database/connection'
import { sql } from '../../database/sql'
import { inTurn } from './in-turn'

interface Limit {
  minutes: number
  /** The most tries in that time for one account, and from one address, which whole classes share. */
  account?: number
  address?: number
  refusal: string
}

const guesses = {
  minutes: 15,
  account: 10,
  address: 300,
  refusal: 'Too many failed tries. Please wait a quarter of an hour.',
}

/** Each kind is counted by itself: wrong pass codes keep nobody from signing in. */
const limits = {
  'sign-in': guesses,
  'user name': guesses,
  'pass code': guesses,
  'security answer': guesses,
  'partner key': guesses,
  'school key': guesses,
  'contact code': { minutes: 60, account: 5, refusal: 'Only 5 codes are sent to a contact in an hour' },
  upload: { minutes: 10, account: 120, refusal: 'Only 120 files can be sent in 10 minutes' },
} satisfies Record<string, Limit>

export interface Try {
  kind: keyof typeof limits
  /** The account that is meant, in the one spelling by which it is looked up. */
  account?: string | number
  address?: string
}

/** Counts a try, and refuses it when the limit is reached. */
export const countTry = (database: Database, who: Try) => judge(database, who, true)

/**
 * Lets somebody try a secret. A try that finds something was right, and counts for nothing. One that is under way keeps
 * nobody out: it is judged when it ends, and beyond the limit nobody learns whether it was right.
 */
export function limitTries<Answer>(database: Database, who: Try, attempt: () => Promise<Answer | undefined>) {
  // Of many at once from one address, most find the limit reached before they cost anything.
  return inTurn(`${who.kind} ${who.address}`, async () => {
    await checkLimit(database, who)
    const answer = await attempt()
    await judge(database, who, answer === undefined)
    return answer
  })
}

/** One after another for each account and each address, over all processes, so that many at once gain nothing. */
function judge(database: Database, who: Try, isCounted: boolean): Promise<void> {
  const { kind, account, address } = who
  return database.transaction(async () => {
    // In this order, always: nobody who has an address waits for an account.
    await database.rows(sql`
      SELECT pg_advisory_xact_lock(hashtext(${`${kind}, account`}), hashtext(${nameOf(account)})),
        pg_advisory_xact_lock(hashtext(${`${kind}, address`}), hashtext(${address}))`)
    await checkLimit(database, who)
    if (!isCounted) return
    await database.rows(sql`
      WITH forgotten AS (
        DELETE FROM tries WHERE id IN (
          SELECT id FROM tries WHERE kind = ${kind} AND until <= now() FOR UPDATE SKIP LOCKED))
      INSERT INTO tries (kind, account, address, until)
      VALUES (${kind}, ${nameOf(account)}, ${address}, now() + make_interval(mins => ${limits[kind].minutes}))`)
  })
}

async function checkLimit(database: Database, { kind, account, address }: Try): Promise<void> {
  const limit: Limit = limits[kind]
  const ofAccount = sql`account = ${nameOf(account)}`
  const ofAddress = sql`address = ${address}`
  const [reached] = await database.rows(sql`
    SELECT FROM tries WHERE kind = ${kind} AND until > now() AND (${ofAccount} OR ${ofAddress})
    HAVING count(*) FILTER (WHERE ${ofAccount}) >= ${limit.account}
      OR count(*) FILTER (WHERE ${ofAddress}) >= ${limit.address}`)
  if (reached) throw new TooManyRequests(limit.refusal)
}

const nameOf = (account: Try['account']) => account?.toString().slice(0, 200)
