import type { Database } from './connection'
import { json, raw, type Sql, sql } from './sql'

/**
 * The table `log_sums` has a row for each `site_uuid`, `actor`, `verb` and `day` of the school, with the number of
 * `logs` and their time in `ms`: for these verbs, and for "login". A trigger keeps it right, whoever writes or removes
 * logs.
 * The sums of older logs stay as they are when these verbs, `log_time` or `is_summed` change: add a step to
 * migrations.ts that runs the statements of `sumUpAllLogs`.
 */
export const TIMED_VERBS = ['attemptAssignment', 'courseView', 'task', 'assignment', 'evaluateAssignment']

export const keepLogSums = `
CREATE OR REPLACE FUNCTION site_zone() RETURNS text LANGUAGE sql STABLE
  RETURN (SELECT value #>> '{}' FROM server_state WHERE key = 'time zone');

-- A time that is missing or impossible counts as 0: older logs may hold anything.
CREATE OR REPLACE FUNCTION milliseconds(duration jsonb) RETURNS double precision LANGUAGE sql IMMUTABLE
  RETURN CASE WHEN duration BETWEEN '0' AND '1e12' THEN round(duration::double precision) ELSE 0 END;

-- The time of a single log.
CREATE OR REPLACE FUNCTION log_time(verb text, outcome jsonb) RETURNS double precision LANGUAGE sql IMMUTABLE
  RETURN CASE verb
    WHEN 'evaluateAssignment' THEN milliseconds(outcome #> '{newValue,outcome,duration}')
    WHEN 'login' THEN 0
    ELSE milliseconds(outcome -> 'duration') END;

-- The logs of nobody, and those of other verbs, are in no sum.
CREATE OR REPLACE FUNCTION is_summed(site_uuid text, actor text, verb text) RETURNS boolean LANGUAGE sql IMMUTABLE
  RETURN site_uuid IS NOT NULL AND actor IS NOT NULL
    AND verb IN (${[...TIMED_VERBS, 'login'].map((verb) => `'${verb}'`).join(', ')});

CREATE OR REPLACE FUNCTION add_to_sums(log user_logs, sign integer) RETURNS void LANGUAGE plpgsql AS $$
DECLARE
  its_day date := log."createdAt" AT TIME ZONE site_zone();
BEGIN
  INSERT INTO log_sums
  VALUES (log.site_uuid, log.actor, log.verb, its_day, sign, sign * log_time(log.verb, log.outcome))
  ON CONFLICT (actor, verb, day, site_uuid)
  DO UPDATE SET logs = log_sums.logs + excluded.logs, ms = log_sums.ms + excluded.ms;
  IF sign < 0 THEN
    DELETE FROM log_sums WHERE actor = log.actor AND verb = log.verb AND day = its_day AND logs = 0;
  END IF;
END $$;

CREATE OR REPLACE FUNCTION keep_sums() RETURNS trigger LANGUAGE plpgsql AS $$
BEGIN
  IF is_summed(NEW.site_uuid, NEW.actor, NEW.verb) THEN PERFORM add_to_sums(NEW, 1); END IF;
  IF is_summed(OLD.site_uuid, OLD.actor, OLD.verb) THEN PERFORM add_to_sums(OLD, -1); END IF;
  RETURN NULL;
END $$;

CREATE OR REPLACE TRIGGER keep_sums AFTER INSERT OR DELETE OR UPDATE OF site_uuid, actor, verb, outcome, "createdAt"
  ON user_logs FOR EACH ROW EXECUTE FUNCTION keep_sums();`

/**
 * A school's sums of some days, to choose its people from. Those of all learners are read day by day: among many schools
 * the database takes them for a few, and would look for each by himself.
 */
export const sumsOfSchool = (site_uuid: string, verbs: string[], days: Sql, { ofLearners = false } = {}) => sql`(
  SELECT * FROM log_sums WHERE site_uuid = ${site_uuid} AND verb = ANY(${verbs}) AND ${days}
  ${raw(ofLearners ? 'OFFSET 0' : '')}) AS log_sums`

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

/** Day after day, as they come about by themselves: so the days of one term lie together. */
export const sumUpAllLogs = (database: Database) =>
  database.rows(
    raw(`
      LOCK TABLE user_logs IN SHARE MODE;
      TRUNCATE log_sums;
      INSERT INTO log_sums
      SELECT site_uuid, actor, verb, ("createdAt" AT TIME ZONE (SELECT site_zone()))::date,
        count(*), sum(log_time(verb, outcome))
      FROM user_logs WHERE is_summed(site_uuid, actor, verb) GROUP BY 1, 2, 3, 4 ORDER BY 4`),
  )
