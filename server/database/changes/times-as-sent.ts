import type { Database } from '../connection'
import { sql } from '../sql'

/** The trigger that times every change leaves the rows alone that this work writes. */
export const withTimesAsSent = <Result>(database: Database, work: () => Promise<Result>): Promise<Result> =>
  database.transaction(async () => {
    await database.rows(sql`SET LOCAL sync.is_arriving = 'yes'`)
    const result = await work()
    await database.rows(sql`SET LOCAL sync.is_arriving = 'no'`)
    return result
  })
