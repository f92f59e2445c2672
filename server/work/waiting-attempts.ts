import type { Database } from '../database/connection'
import { removeForGood } from '../database/removals'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

/** What waits for a teacher goes with whoever has been deleted for good: else the teacher would evaluate nobody's work. */
export const removeWaitingAttempts = (database: Database, actors: unknown[]) =>
  removeForGood(
    database,
    tables.user_logs,
    sql`actor = ANY(${actors}) AND verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "pending"}'
      AND (site_uuid, 'users ' || actor) IN (SELECT site_uuid, uid FROM removals)`,
  )
