import { ONLY_LAST_RECORDING } from '@records/work/older-book-record'
import type { AttemptOutcome, UserLog } from '@records/work/user-log'
import { inSchool } from '../access/reach'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

type Attempt = Pick<UserLog, 'verb' | 'actor' | 'context' | 'outcome'>

const isOfBook = ({ verb, outcome }: Partial<Attempt>) =>
  verb === 'attemptAssignment' && (outcome as AttemptOutcome | null)?.assetType?.value === 'BOOK'

/**
 * Several readings of a learner may be handed in at once: until this transaction is over, the others wait. A transaction
 * that changes other logs too begins with this.
 */
export const takeTurn = (database: Database, attempts: Partial<Attempt>[]) =>
  database.rows(sql`
    SELECT pg_advisory_xact_lock(hashtext('readings'), reader) FROM (
      SELECT DISTINCT hashtext(unnest(${attempts.filter(isOfBook).map(({ actor }) => actor)}::text[])) AS reader
      ORDER BY reader) AS readers`)

/**
 * A teacher hears only a learner's latest reading of a book. Whatever page sends these attempts, and in whatever order:
 * each earlier reading says so and waits no longer. Answers the recordings that were handed in with those.
 */
export async function closeOlderReadings(
  database: Database,
  school: { site_uuid: string },
  attempts: Attempt[],
): Promise<string[]> {
  const books = attempts.filter(isOfBook)
  if (!books.length) return []
  const assetOf = ({ context }: Attempt) => (context as { assetId?: string } | null)?.assetId
  const closed = await database.transaction(async () => {
    await takeTurn(database, books)
    return database.rows<{ recordings: unknown[] }>(sql`
      UPDATE user_logs SET is_synced = false, outcome = outcome || jsonb_build_object(
        'isEvaluated', coalesce(nullif(outcome ->> 'isEvaluated', 'pending'), 'complete'),
        'comments', concat(outcome ->> 'comments', ${ONLY_LAST_RECORDING}::text))
      WHERE strpos(coalesce(outcome ->> 'comments', ''), ${ONLY_LAST_RECORDING}) = 0 AND id IN (
        SELECT id FROM (
          SELECT log.id, row_number() OVER (
            PARTITION BY actor, context ->> 'assetId', created_by ORDER BY log."createdAt" DESC, log.id DESC) AS place
          FROM user_logs AS log JOIN ${inSchool(school, tables.assignment)} ON assignment.uid = target
          WHERE log.site_uuid = ${school.site_uuid} AND verb = 'attemptAssignment'
            AND (actor, context ->> 'assetId') IN (
              SELECT * FROM unnest(${books.map(({ actor }) => actor)}::text[], ${books.map(assetOf)}::text[]))
            AND outcome #>> '{assetType,value}' = 'BOOK' AND outcome #> '{userAnswer,0}' IS NOT NULL
        ) AS readings WHERE place > 1)
      RETURNING jsonb_path_query_array(outcome, '$.userAnswer.ans.recordedAudio') AS recordings`)
  })
  return closed.flatMap(({ recordings }) => recordings.map(String))
}
