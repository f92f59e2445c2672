import type { Database } from './connection'
import { json, raw, sql } from './sql'

/**
 * The table `log_sums` has a row for each `site_uuid`, `actor`, `verb` and `day` of the school, with the number of
 * `logs` and their time in `ms`: for these verbs, and for "login". A trigger keeps it right, whoever writes or removes
 * logs. In SQL, `log_time(verb, outcome)` is the time of a single log.
 */
export const TIMED_VERBS = ['attemptAssignment', 'courseView', 'task', 'assignment', 'evaluateAssignment']

/**
 * Days begin in this zone from now on; sums that were made in another are made again. Answers the name by which the
 * database knows it.
 */
export async function useTimeZone(database: Database, asked: string): Promise<string> {
  const timeZone = await knownName(database, asked)
  await database.transaction(async () => {
    const changed = await database.rows(sql`
      INSERT INTO server_state VALUES ('time zone', ${json(timeZone)})
      ON CONFLICT (key) DO UPDATE SET value = excluded.value WHERE server_state.value <> excluded.value RETURNING key`)
    if (changed.length) await sumUpAllLogs(database)
  })
  return timeZone
}

/** Some zones have two names, as Asia/Calcutta has become Asia/Kolkata: Node may know the old one, the database the new. */
export async function knownName({ rows }: Pick<Database, 'rows'>, timeZone: string): Promise<string> {
  try {
    await rows(sql`SELECT now() AT TIME ZONE ${timeZone}`)
    return timeZone
  } catch (error) {
    const names = await rows<{ name: string }>(sql`SELECT name FROM pg_timezone_names ORDER BY name`)
    const zone = zoneNamed(timeZone)
    const same = names.find(({ name }) => zone && zoneNamed(name) === zone)
    if (!same) throw error
    return same.name
  }
}

/** Undefined for what is a name to the database alone. */
function zoneNamed(timeZone: string): string | undefined {
  try {
    return new Intl.DateTimeFormat('en', { timeZone }).resolvedOptions().timeZone
  } catch {
    return undefined
  }
}

export const sumUpAllLogs = (database: Database) =>
  database.rows(
    raw(`
      LOCK TABLE user_logs IN SHARE MODE;
      TRUNCATE log_sums;
      INSERT INTO log_sums
      SELECT site_uuid, actor, verb, ("createdAt" AT TIME ZONE (SELECT site_zone()))::date,
        count(*), sum(log_time(verb, outcome))
      FROM user_logs WHERE is_summed(site_uuid, actor, verb) GROUP BY 1, 2, 3, 4`),
  )
