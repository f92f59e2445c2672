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
  const [counted] = await database.rows<{ id: number; account: number; address: number }>(sql`
    WITH old AS (DELETE FROM failed_tries WHERE at < now() - interval '15 minutes')
    INSERT INTO failed_tries (account, address) VALUES (${account.toLowerCase()}, ${address})
    RETURNING id,
      (SELECT count(*) FROM failed_tries WHERE account = ${account.toLowerCase()} AND at > now() - interval '15 minutes')::integer AS account,
      (SELECT count(*) FROM failed_tries WHERE address = ${address} AND at > now() - interval '15 minutes')::integer AS address`)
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
