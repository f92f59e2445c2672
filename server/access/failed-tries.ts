import { TooManyRequests } from '@feathersjs/errors'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** Whole classes share one address. */
const MOST_FAILURES = { account: 10, address: 300 }

/**
 * Lets somebody try a secret. An attempt that finds nothing counts as a failure, and after too many of them within
 * 15 minutes the next is refused. Counted before it runs, so that many at once gain nothing.
 */
export async function limitTries<Answer>(
  database: Database,
  { account, address }: { account: string; address: string },
  attempt: () => Promise<Answer | undefined>,
): Promise<Answer | undefined> {
  await database.rows(sql`DELETE FROM failed_tries WHERE at < now() - interval '15 minutes'`)
  const [counted] = await database.rows<{ id: number; account: number; address: number }>(sql`
    INSERT INTO failed_tries AS this (account, address) VALUES (${account.toLowerCase()}, ${address})
    RETURNING id,
      (SELECT count(*)::integer FROM failed_tries WHERE account = this.account) AS account,
      (SELECT count(*)::integer FROM failed_tries WHERE address = this.address) AS address`)
  if (!counted) throw new Error('The try was not counted')
  const forget = () => database.rows(sql`DELETE FROM failed_tries WHERE id = ${counted.id}`)

  if (counted.account >= MOST_FAILURES.account || counted.address >= MOST_FAILURES.address) {
    await forget()
    throw new TooManyRequests('Too many failed tries. Please wait a quarter of an hour.')
  }
  const answer = await attempt()
  if (answer !== undefined) await forget()
  return answer
}
