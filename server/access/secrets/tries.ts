import { TooManyRequests } from '@feathersjs/errors'
import type { Database } from '../../database/connection'
import { sql } from '../../database/sql'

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

/** Counts a try before it runs, so that many at once gain nothing; refuses it when the limit is reached. */
export async function countTry(database: Database, { kind, account, address }: Try): Promise<number> {
  const limit: Limit = limits[kind]
  const name = account?.toString().slice(0, 200)
  const [counted] = await database.transaction(async () => {
    await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext(${kind}))`)
    return database.rows<{ id: number }>(sql`
      WITH forgotten AS (DELETE FROM tries WHERE kind = ${kind} AND until <= now())
      INSERT INTO tries (kind, account, address, until)
      SELECT ${kind}, ${name}, ${address}, now() + make_interval(mins => ${limit.minutes})
      FROM tries WHERE kind = ${kind} AND until > now() AND (account = ${name} OR address = ${address})
      HAVING (count(*) FILTER (WHERE account = ${name}) >= ${limit.account}) IS NOT TRUE
        AND (count(*) FILTER (WHERE address = ${address}) >= ${limit.address}) IS NOT TRUE
      RETURNING id`)
  })
  if (!counted) throw new TooManyRequests(limit.refusal)
  return counted.id
}

/** Lets somebody try a secret. A try that finds something was right, and counts for nothing. */
export function limitTries<Answer>(database: Database, who: Try, attempt: () => Promise<Answer | undefined>) {
  return inTurn(`${who.kind} ${who.address}`, async () => {
    const id = await countTry(database, who)
    const answer = await attempt()
    if (answer !== undefined) await database.rows(sql`DELETE FROM tries WHERE id = ${id}`)
    return answer
  })
}

const AT_ONCE = 4
/** For each queue, the last try in each of its lanes. */
const queues = new Map<string, Promise<unknown>[]>()

/** Running tries are counted too: only a few run at once, or a whole school's right passwords would fill the limit. */
async function inTurn<Answer>(queue: string, work: () => Promise<Answer>): Promise<Answer> {
  const lanes = queues.get(queue) ?? []
  const answer = Promise.allSettled([lanes.length < AT_ONCE ? undefined : lanes.shift()]).then(work)
  queues.set(queue, [...lanes, answer])
  try {
    return await answer
  } finally {
    const others = queues.get(queue)?.filter((last) => last !== answer)
    if (others?.length) queues.set(queue, others)
    else queues.delete(queue)
  }
}
