import { TooManyRequests } from '@feathersjs/errors'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

interface Who {
  account: string
  address: string
}

/** Within a quarter of an hour. Whole classes share one address. */
const MOST_FAILURES = { account: 10, address: 300 }

/** The last try at each account that is being tried: the next one waits for it, so that many at once gain nothing. */
const lastTries = new Map<string, Promise<unknown>>()

/** Lets somebody try a secret, unless too many tries have failed lately. A try that finds nothing has failed. */
export async function limitTries<Answer>(
  database: Database,
  { account, address }: Who,
  attempt: () => Promise<Answer | undefined>,
): Promise<Answer | undefined> {
  const who = { account: account.toLowerCase(), address }
  const before = lastTries.get(who.account)
  const answer = (async () => {
    await before?.catch(() => undefined)
    return tryOnce(database, who, attempt)
  })()
  lastTries.set(who.account, answer)
  try {
    return await answer
  } finally {
    if (lastTries.get(who.account) === answer) lastTries.delete(who.account)
  }
}

async function tryOnce<Answer>(database: Database, { account, address }: Who, attempt: () => Promise<Answer>) {
  const [failures] = await database.rows<typeof MOST_FAILURES>(sql`
    SELECT count(*) FILTER (WHERE account = ${account})::integer AS account,
      count(*) FILTER (WHERE address = ${address})::integer AS address
    FROM failed_tries
    WHERE (account = ${account} OR address = ${address}) AND at > now() - interval '15 minutes'`)
  if (failures && (failures.account >= MOST_FAILURES.account || failures.address >= MOST_FAILURES.address)) {
    throw new TooManyRequests('Too many failed tries. Please wait a quarter of an hour.')
  }
  const answer = await attempt()
  if (answer === undefined) {
    await database.rows(sql`DELETE FROM failed_tries WHERE at < now() - interval '15 minutes'`)
    await database.rows(sql`INSERT INTO failed_tries (account, address) VALUES (${account}, ${address})`)
  }
  return answer
}
