/*
 * Puts together the SQL text that defines the comparing functions, the trigger function and one
 * trigger for each timed table. On an update, time_changes compares the old and the new row
 * without their local columns; changed_parts descends by named_parts to the smallest parts that
 * differ, and all of them get one time, merged into changed_at. That time exceeds every stored
 * one: with 500 and 900 stored and the clock at 800, it is 901. Times that grow beyond 1,000,000
 * bytes shrink to the latest of each column. The order of statements matters: is_nothing must
 * exist before has_parts, and time_changes before its triggers.
 */
import { tables } from '../tables'

/**
 * A table takes part by having `changed_at` among its secret columns; only the key is looked at,
 * not its value. The trigger function reads and writes that column and also reads "updatedAt", and
 * the condition of the trigger reads is_synced, so a table that joins needs all three, or its
 * updates fail. Rows written with is_synced set, or inside withTimesAsSent, do not fire the
 * trigger and keep the times they bring. A new column that concerns this server alone belongs in
 * the `local` list of time_changes, since otherwise each change of it is named and timed like any
 * other.
 */
const timedTables = Object.values(tables).filter(({ secret }) => 'changed_at' in secret)

/**
 * The trigger that keeps `changed_at`: it names the parts that an update changes, and gives them its time. What the names
 * mean, and who goes by them, stands beside it in merge-parts.ts. Change both together; the next start takes this text
 * over in place of the former one.
 */
export const timeChanges = `
CREATE OR REPLACE FUNCTION milliseconds_at(instant timestamptz) RETURNS bigint LANGUAGE sql IMMUTABLE
  RETURN floor(extract(epoch FROM instant) * 1000);

-- Nothing, an empty text, list and block are the same.
CREATE OR REPLACE FUNCTION is_nothing(value jsonb) RETURNS boolean LANGUAGE sql IMMUTABLE
  RETURN coalesce(value, 'null') IN ('null', '""', '[]', '{}');

CREATE OR REPLACE FUNCTION has_parts(value jsonb) RETURNS boolean LANGUAGE sql IMMUTABLE
  RETURN is_nothing(value) OR jsonb_typeof(value) IN ('object', 'array');

-- Of a block its entries, of a list its members with their places. mergeParts goes by the same names. Members of one name
-- are one part, and only where they differ is that all of them, as a text.
CREATE OR REPLACE FUNCTION named_parts(whole jsonb) RETURNS TABLE (name text, part jsonb, places bigint[])
LANGUAGE sql IMMUTABLE AS $$
  SELECT key, value, NULL::bigint[] FROM jsonb_each(CASE jsonb_typeof(whole) WHEN 'object' THEN whole END)
  UNION ALL
  SELECT name, CASE WHEN twins[1] = ALL (twins) THEN twins[1] ELSE to_jsonb(twins::text) END, places
  FROM (
    SELECT coalesce(nullif(member ->> 'id', ''), member ->> 'uid', member ->> 'uuid', member ->> 'productId',
      member ->> 'key', nullif(CASE jsonb_typeof(member) WHEN 'string' THEN member #>> '{}' END, ''),
      (place - 1)::text) AS name, array_agg(member) AS twins, array_agg(place) AS places
    FROM jsonb_array_elements(CASE jsonb_typeof(whole) WHEN 'array' THEN whole END) WITH ORDINALITY AS list (member, place)
    GROUP BY 1) AS members
$$;

-- Everybody waits while a record is compared: of one with thousands of blocks and lists, only the columns are named.
CREATE OR REPLACE FUNCTION is_vast(record jsonb) RETURNS boolean LANGUAGE sql IMMUTABLE
  RETURN pg_column_size(record) > 250000 OR length(record::text) - length(translate(record::text, '{[', '')) > 2000;

-- What comes or goes is named by its smallest parts, so that two sides may each begin the same block or list; only a
-- member of a list comes and goes as one thing, and so does what lies very deep.
CREATE OR REPLACE FUNCTION changed_parts(path text, before jsonb, after jsonb) RETURNS SETOF text LANGUAGE plpgsql IMMUTABLE AS $$
DECLARE
  one record;
  is_list boolean := 'array' IN (jsonb_typeof(before), jsonb_typeof(after));
  is_moved boolean := false;
  has_names boolean := path IS NOT NULL OR NOT (is_vast(before) OR is_vast(after));
BEGIN
  FOR one IN
    SELECT concat_ws('/', path, name) AS path, old.part AS before, new.part AS after,
      old.places IS DISTINCT FROM new.places AS is_moved
    FROM named_parts(before) AS old FULL JOIN named_parts(after) AS new USING (name)
    WHERE old.part IS DISTINCT FROM new.part OR old.places IS DISTINCT FROM new.places
  LOOP
    is_moved := is_moved OR one.is_moved;
    IF is_list AND (one.before IS NULL OR one.after IS NULL) THEN
      RETURN NEXT one.path;
    ELSIF one.before IS NOT DISTINCT FROM one.after OR is_nothing(one.before) AND is_nothing(one.after) THEN
      CONTINUE;
    ELSIF has_names AND length(one.path) < 300 AND has_parts(one.before) AND has_parts(one.after) THEN
      RETURN QUERY SELECT changed_parts(one.path, one.before, one.after);
    ELSE
      RETURN NEXT one.path;
    END IF;
  END LOOP;
  IF is_list AND is_moved THEN RETURN NEXT path || '/'; END IF;
END $$;

CREATE OR REPLACE FUNCTION time_changes() RETURNS trigger LANGUAGE plpgsql AS $$
DECLARE
  local text[] := '{id, site_uuid, is_synced, createdAt, updatedAt, changed_at, context_key, session_round, hand_raised,
    partner_digest, site_key_digest}';
  times jsonb := coalesce(OLD.changed_at, jsonb_build_object('', milliseconds_at(OLD."updatedAt")));
  at bigint := greatest(milliseconds_at(now()), (SELECT max(value::bigint) + 1 FROM jsonb_each_text(times)));
  changed jsonb := (SELECT jsonb_object_agg(part, at)
    FROM changed_parts(NULL, to_jsonb(OLD) - local, to_jsonb(NEW) - local) AS part);
BEGIN
  IF changed IS NOT NULL OR NEW."updatedAt" IS DISTINCT FROM OLD."updatedAt" THEN
    NEW.changed_at := times || coalesce(changed, '{}');
    IF pg_column_size(NEW.changed_at) > 1000000 THEN
      NEW.changed_at := (SELECT jsonb_object_agg(name, latest) FROM (
        SELECT split_part(key, '/', 1) AS name, max(value::bigint) AS latest
        FROM jsonb_each_text(NEW.changed_at) GROUP BY 1) AS columns);
    END IF;
  END IF;
  RETURN NEW;
END $$;

${timedTables
  .map(
    ({ name }) => `CREATE OR REPLACE TRIGGER time_changes BEFORE UPDATE ON ${name} FOR EACH ROW
      WHEN (NOT NEW.is_synced AND current_setting('sync.is_arriving', true) IS DISTINCT FROM 'yes')
      EXECUTE FUNCTION time_changes();`,
  )
  .join('\n')}`
