import { tables } from '../tables'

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

-- Of a block its entries, of a list its members. mergeParts goes by the same names.
CREATE OR REPLACE FUNCTION parts_of(whole jsonb) RETURNS TABLE (name text, part jsonb) LANGUAGE sql IMMUTABLE AS $$
  SELECT * FROM jsonb_each(CASE jsonb_typeof(whole) WHEN 'object' THEN whole END)
  UNION ALL
  SELECT coalesce(nullif(member ->> 'id', ''), member ->> 'uid', member ->> 'uuid', member ->> 'productId',
    member ->> 'key', nullif(CASE jsonb_typeof(member) WHEN 'string' THEN member #>> '{}' END, ''),
    (place - 1)::text), member
  FROM jsonb_array_elements(CASE jsonb_typeof(whole) WHEN 'array' THEN whole END) WITH ORDINALITY AS list (member, place)
$$;

-- What comes or goes is named by its smallest parts, so that two sides may each begin the same block or list; only a
-- member of a list comes and goes as one thing.
CREATE OR REPLACE FUNCTION changed_parts(path text, before jsonb, after jsonb) RETURNS SETOF text LANGUAGE plpgsql IMMUTABLE AS $$
DECLARE
  one record;
  is_list boolean := 'array' IN (jsonb_typeof(before), jsonb_typeof(after));
BEGIN
  IF before IS NOT DISTINCT FROM after OR is_nothing(before) AND is_nothing(after) THEN RETURN; END IF;
  IF NOT is_nothing(before) AND jsonb_typeof(before) NOT IN ('object', 'array')
    OR NOT is_nothing(after) AND jsonb_typeof(after) NOT IN ('object', 'array') THEN
    RETURN NEXT path;
    RETURN;
  END IF;
  IF is_list AND ARRAY(SELECT name FROM parts_of(before)) <> ARRAY(SELECT name FROM parts_of(after)) THEN
    RETURN NEXT path || '/';
  END IF;
  FOR one IN SELECT coalesce(old.name, new.name) AS name, old.part AS before, new.part AS after
    FROM parts_of(before) AS old FULL JOIN parts_of(after) AS new ON old.name = new.name
  LOOP
    IF is_list AND (one.before IS NULL OR one.after IS NULL) THEN
      RETURN NEXT concat_ws('/', path, one.name);
    ELSE
      RETURN QUERY SELECT * FROM changed_parts(concat_ws('/', path, one.name), one.before, one.after);
    END IF;
  END LOOP;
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
