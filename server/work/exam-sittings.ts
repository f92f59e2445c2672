import { BadRequest, Conflict } from '@feathersjs/errors'
import type { UserLog } from '@records/work/user-log'
import { inSchool } from '../access/reach'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { removeSittings, sittingKey } from '../database/removals'
import { type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'

/** Holds for the assignments of a school that show media. */
export const isMedia = (school: { site_uuid: string }): Sql => sql`EXISTS (
  SELECT FROM ${inSchool(school, tables.tasks)} WHERE uid = assignment.tasks #>> '{tasks,0}' AND tasktype = 'media')`

/** Holds for those that are sat once. Media may be seen again in an exam too. */
export const hasOneSitting = (school: { site_uuid: string }): Sql => sql`(isexam AND NOT ${isMedia(school)})`

/** Whether a teacher has given the exam again since the sitting of this log began. */
const isReset = sql`EXISTS (
  SELECT FROM removals WHERE removals.site_uuid = log.site_uuid
    AND removals.uid = ${sittingKey})`

/** The sitting whose record comes first is the one that counts, until the teacher removes its records. */
export async function writeInSitting(database: Database, log: Record<string, unknown>): Promise<UserLog> {
  const { site_uuid, actor, target, session_uid } = log
  if (!session_uid) throw new BadRequest('A record of an exam names its sitting')
  return database.transaction(async () => {
    await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext(${actor}), hashtext(${target}))`)
    const [other] = await database.rows(sql`
      SELECT FROM user_logs
      WHERE actor = ${actor} AND verb = 'attemptAssignment' AND target = ${target} AND session_uid <> ${session_uid}
      LIMIT 1`)
    if (other) throw new Conflict('This exam has been sat already')
    const [reset] = await database.rows(sql`
      SELECT FROM (VALUES (${site_uuid}, ${actor}, ${target}, ${session_uid})) AS log (site_uuid, actor, target, session_uid)
      WHERE ${isReset}`)
    if (reset) throw new Conflict('This exam has been given again: begin it anew')
    return insertRecord<UserLog>(database, tables.user_logs, log)
  })
}

/**
 * Each of a school's two servers has let a sitting begin: the first one counts, and the others go, as one server would
 * have refused them.
 */
export async function keepFirstSittings(
  database: Database,
  site_uuid: string,
  attempts: Pick<UserLog, 'actor' | 'target'>[],
) {
  const exams = await database.rows<{ uid: string }>(sql`
    SELECT uid FROM ${inSchool({ site_uuid }, tables.assignment)}
    WHERE uid = ANY(${[...new Set(attempts.map(({ target }) => target))]}) AND ${hasOneSitting({ site_uuid })}`)
  const sat = attempts.filter(({ target }) => exams.some(({ uid }) => uid === target))
  if (!sat.length) return
  await removeSittings(
    database,
    sql`id IN (
      SELECT id FROM (
        SELECT id, session_uid, is_reset,
          first_value(session_uid) OVER (PARTITION BY actor, target ORDER BY is_reset, "createdAt", session_uid) AS first
        FROM (
          SELECT *, ${isReset} AS is_reset FROM user_logs AS log
          WHERE site_uuid = ${site_uuid} AND verb = 'attemptAssignment' AND (actor, target) IN (
            SELECT * FROM unnest(${sat.map(({ actor }) => actor)}::text[], ${sat.map(({ target }) => target)}::text[]))
        ) AS judged
      ) AS ordered
      WHERE is_reset OR session_uid <> first)`,
  )
}
