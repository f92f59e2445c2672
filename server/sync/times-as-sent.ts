import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** The trigger that times every change leaves the rows alone that this work writes. */
export const withTimesAsSent = (database: Database, work: () => Promise<unknown>): Promise<void> =>
  database.transaction(async () => {
    await database.rows(sql`SET LOCAL sync.is_arriving = 'yes'`)
    await work()
    await database.rows(sql`SET LOCAL sync.is_arriving = 'no'`)
  })
