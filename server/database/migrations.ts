import { createHash } from 'node:crypto'
import { timeChanges } from './changes/time-changes'
import type { Database } from './connection'
import { keepLogSums } from './log-sums'
import { column, join, json, raw, sql } from './sql'
import { type ColumnType, type Table, tables } from './tables'

/** The functions of the database, explained where they stand. A changed one takes the place of the former. */
const triggers = [keepLogSums, timeChanges]

/** What the records do not say. Each step runs once, in order: add new ones at the end and change none. */
const steps = [
  `CREATE UNIQUE INDEX ON users (lower(username));
   CREATE UNIQUE INDEX ON users (uid);
   CREATE INDEX ON users (site_uuid);
   CREATE UNIQUE INDEX ON user_profile (user_uid);
   CREATE INDEX ON user_profile (site_uuid, belongs_to);
   CREATE UNIQUE INDEX ON user_roles (user_id);
   CREATE INDEX ON user_roles (role_id);
   CREATE UNIQUE INDEX ON roles (site_uuid, uid);
   CREATE UNIQUE INDEX ON roles (site_uuid, lower(title));
   CREATE UNIQUE INDEX ON permissions (site_uuid, title);
   CREATE UNIQUE INDEX ON defs (site_uuid, keyid);
   CREATE INDEX ON tasks (uid);
   CREATE INDEX ON assignment (uid);
   CREATE INDEX ON assignment USING gin (learners);
   CREATE INDEX ON assets (asset_uid);
   CREATE INDEX ON words (uid);
   CREATE UNIQUE INDEX ON products ("productId", "productVersion");`,

  // The media player names the medium in its logs, while reports ask for the media task as a whole.
  `ALTER TABLE user_logs ADD COLUMN context_key jsonb GENERATED ALWAYS AS (
     CASE WHEN outcome #>> '{assetType,value}' = 'MediaAssignment' THEN context - 'assetId' ELSE context END
   ) STORED;
   CREATE UNIQUE INDEX ON user_logs (uid);
   CREATE INDEX ON user_logs (site_uuid, verb, target);
   CREATE INDEX ON user_logs (actor, verb);
   CREATE INDEX ON user_logs (session_uid);
   CREATE INDEX ON user_logs USING gin (context jsonb_path_ops);
   CREATE INDEX ON user_logs USING gin (outcome jsonb_path_ops);
   CREATE UNIQUE INDEX one_book_log ON user_logs (actor, target, (context ->> 'assetId')) WHERE verb = 'readBook';`,

  `CREATE TABLE failed_tries (
     id integer GENERATED ALWAYS AS IDENTITY PRIMARY KEY,
     account text, address text, at timestamptz DEFAULT now());
   CREATE INDEX ON failed_tries (account);
   CREATE INDEX ON failed_tries (address);
   CREATE UNLOGGED TABLE online_people (process text PRIMARY KEY, told_at timestamptz, people jsonb);`,

  `CREATE INDEX ON uploads (owner_uid, "createdAt");`,

  `DROP TABLE failed_tries;
   CREATE TABLE tries (
     id integer GENERATED ALWAYS AS IDENTITY PRIMARY KEY, kind text, account text, address text, until timestamptz);
   CREATE INDEX ON tries (account);
   CREATE INDEX ON tries (address);
   CREATE INDEX ON tries (kind, until);
   CREATE TABLE ended_sign_ins (id text PRIMARY KEY, until timestamptz);`,

  // Every search in a context or an outcome names a person, an assignment or a sitting too, but for these three.
  // An older log may have a context that is too long for an index.
  `DROP INDEX user_logs_context_idx, user_logs_outcome_idx;
   ALTER TABLE user_logs DROP COLUMN context_key, ADD COLUMN context_key jsonb GENERATED ALWAYS AS (
     CASE WHEN octet_length(context::text) > 500 THEN NULL
       WHEN outcome #>> '{assetType,value}' = 'MediaAssignment' THEN context - 'assetId' ELSE context END
   ) STORED;
   CREATE INDEX ON user_logs ("updatedAt") WHERE verb = 'notification';
   CREATE INDEX waiting_attempts ON user_logs (site_uuid, target, actor, context_key) INCLUDE (id)
     WHERE verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "pending"}';
   CREATE INDEX evaluated_attempts ON user_logs (site_uuid, target, actor, context_key)
     WHERE verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "complete"}';`,

  // Kept by the trigger in log-sums.ts.
  `CREATE TABLE log_sums (
     site_uuid text, actor text, verb text, day date, logs integer, ms double precision,
     PRIMARY KEY (actor, verb, day, site_uuid));`,

  // Reports ask for one learner's attempts at one assignment, many times over.
  `CREATE INDEX ON user_logs (actor, target) WHERE verb = 'attemptAssignment';`,

  // The times of an account's parts only ever grow, whatever the clock does. Those of the other server come as they are.
  `CREATE TABLE sync_logs (id integer GENERATED ALWAYS AS IDENTITY PRIMARY KEY, site_uuid text, day date, line text);
   CREATE UNIQUE INDEX ON removals (site_uuid, uid);
   UPDATE uploads SET is_synced = false;
   CREATE INDEX ON uploads (site_uuid, id) WHERE NOT is_synced;
   CREATE INDEX ON user_logs (site_uuid, id) WHERE NOT is_synced;
   CREATE FUNCTION time_account_parts() RETURNS trigger LANGUAGE plpgsql AS $$
   BEGIN
     IF (NEW.username, NEW.password, NEW.passcode) IS DISTINCT FROM (OLD.username, OLD.password, OLD.passcode) THEN
       NEW.credentials_at := greatest(now(), OLD.credentials_at + '1 ms');
     END IF;
     IF NEW.status IS DISTINCT FROM OLD.status THEN
       NEW.status_at := greatest(now(), OLD.status_at + '1 ms');
     END IF;
     IF NEW.recovery_answers IS DISTINCT FROM OLD.recovery_answers THEN
       NEW.answers_at := greatest(now(), OLD.answers_at + '1 ms');
     END IF;
     RETURN NEW;
   END $$;
   CREATE TRIGGER time_account_parts BEFORE UPDATE ON users FOR EACH ROW
     WHEN (current_setting('sync.is_arriving', true) IS DISTINCT FROM 'yes') EXECUTE FUNCTION time_account_parts();`,

  // The second table is the socket adapter's, for signals too long for a notification.
  `CREATE UNLOGGED TABLE live_sessions (
     id text PRIMARY KEY, site_uuid text, name text, session jsonb, vouched_at timestamptz DEFAULT now(),
     UNIQUE (site_uuid, name));
   CREATE UNLOGGED TABLE socket_io_attachments (id bigserial UNIQUE, created_at timestamptz DEFAULT now(), payload bytea);`,

  // An account had three such times before: see changes/time-changes.ts. This step may run again: a school may have gone
  // back to the version before it for a while.
  `WITH known AS (
     SELECT id, milliseconds_at("updatedAt") AS at,
       coalesce(milliseconds_at((to_jsonb(users) ->> 'credentials_at')::timestamptz), 0) AS credentials,
       coalesce(milliseconds_at((to_jsonb(users) ->> 'status_at')::timestamptz), 0) AS status,
       coalesce(milliseconds_at((to_jsonb(users) ->> 'answers_at')::timestamptz), 0) AS answers
     FROM users)
   UPDATE users SET changed_at = jsonb_build_object('', at, 'username', credentials, 'password', credentials,
     'passcode', credentials, 'status', known.status, 'password_recovery', answers, 'recovery_answers', answers)
   FROM known WHERE known.id = users.id AND changed_at IS NULL;`,

  // From its first start on, an assignment takes answers. By its name, the trigger comes after `time_changes`.
  `CREATE OR REPLACE FUNCTION time_first_start() RETURNS trigger LANGUAGE plpgsql AS $$
   BEGIN
     NEW.begun_at := least(OLD.begun_at, OLD.commences);
     RETURN NEW;
   END $$;
   CREATE OR REPLACE TRIGGER time_first_start BEFORE UPDATE OF commences ON assignment FOR EACH ROW
     WHEN (OLD.commences <= now() AND NEW.commences > OLD.commences) EXECUTE FUNCTION time_first_start();`,

  // It waited for a teacher, though whoever had made it was deleted for good.
  `DELETE FROM user_logs WHERE verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "pending"}'
     AND (site_uuid, 'users ' || actor) IN (SELECT site_uuid, uid FROM removals);`,

  // What kept those three times.
  `DROP TRIGGER IF EXISTS time_account_parts ON users;
   DROP FUNCTION IF EXISTS time_account_parts;
   ALTER TABLE users DROP COLUMN IF EXISTS credentials_at, DROP COLUMN IF EXISTS status_at,
     DROP COLUMN IF EXISTS answers_at;`,

  // `named_parts` in changes/time-changes.ts has taken its place.
  `DROP FUNCTION IF EXISTS parts_of;`,

  // Behind many years, a report reads only its own: what trainers did on one day, however late its logs have arrived; the
  // evaluated attempts in the order in which a dashboard counts them; the days of one term.
  `CREATE INDEX IF NOT EXISTS trainers_work ON user_logs (actor, "createdAt")
     WHERE verb IN ('courseView', 'task', 'assignment', 'evaluateAssignment');
   DROP INDEX evaluated_attempts;
   CREATE INDEX evaluated_attempts ON user_logs (site_uuid, actor, context_key, target)
     WHERE verb = 'attemptAssignment' AND outcome @> '{"isEvaluated": "complete"}';
   CREATE INDEX IF NOT EXISTS sums_by_day ON log_sums (site_uuid, verb, day);`,

  // Explained in access/sessions/other-processes.ts. Processes of the version before, which may run on for a while, tell
  // each other in `online_people`.
  `CREATE UNLOGGED TABLE IF NOT EXISTS online_processes (process text PRIMARY KEY, told_at timestamptz);
   CREATE UNLOGGED TABLE IF NOT EXISTS online_schools (
     process text, site_uuid text, round integer, people jsonb, PRIMARY KEY (process, site_uuid));
   CREATE INDEX IF NOT EXISTS news_of_process ON online_schools (process, round);`,

  // However many schools there are, a call reads the records of one: a query finds them by the school, an account, or
  // what nobody else has. Schools share the uids of some roles. An index over the school and the role would mislead a
  // database without statistics: it would read all members for each day of each learner.
  `CREATE INDEX IF NOT EXISTS tasks_of_school ON tasks (site_uuid, "createdAt");
   CREATE INDEX IF NOT EXISTS assignments_of_school ON assignment (site_uuid, "createdAt");
   CREATE INDEX IF NOT EXISTS members_of_school ON user_roles (site_uuid);
   DROP INDEX IF EXISTS user_roles_role_id_idx;
   CREATE INDEX IF NOT EXISTS school_by_alias ON defs ((keydata #>> '{customer,licenceAlias}')) WHERE keyid = 'site_config';
   CREATE INDEX IF NOT EXISTS account_by_passcode ON users (passcode) WHERE passcode <> '';
   CREATE INDEX IF NOT EXISTS codes_of_account ON verification ((data ->> 'user_uuid'));
   CREATE INDEX IF NOT EXISTS sync_logs_of_school ON sync_logs (site_uuid, day);
   CREATE INDEX IF NOT EXISTS forgotten_sign_ins ON ended_sign_ins (until);`,
]

/** Brings the database to the form that this program expects. One short look when it already has it. */
export async function migrate(database: Database): Promise<void> {
  const form = createHash('sha256')
    .update(JSON.stringify([Object.values(tables), triggers, steps]))
    .digest('hex')
  await database.transaction(async () => {
    // Several processes may start at once.
    await database.rows(sql`SELECT pg_advisory_xact_lock(4433)`)
    await database.rows(sql`CREATE TABLE IF NOT EXISTS server_state (key text PRIMARY KEY, value jsonb)`)
    const [state] = await database.rows<{ value: { form: string; steps: number } }>(
      sql`SELECT value FROM server_state WHERE key = 'database'`,
    )
    if (state?.value.form === form) return

    for (const table of Object.values(tables)) await addTable(database, table)
    for (const trigger of triggers) await database.rows(raw(trigger))
    for (const step of steps.slice(state?.value.steps)) await database.rows(raw(step))
    await database.rows(sql`
      INSERT INTO server_state VALUES ('database', ${json({ form, steps: steps.length })})
      ON CONFLICT (key) DO UPDATE SET value = excluded.value`)
  })
}

async function addTable(database: Database, { name, columns, secret }: Table): Promise<void> {
  const definitions = Object.entries({ ...columns, ...secret }).map(
    ([key, type]) => sql`${column(key)} ${raw(definitionOf(key, type))}`,
  )
  await database.rows(sql`CREATE TABLE IF NOT EXISTS ${column(name)} (${join(definitions, ', ')})`)
  const additions = definitions.slice(1).map((definition) => sql`ADD COLUMN IF NOT EXISTS ${definition}`)
  await database.rows(sql`ALTER TABLE ${column(name)} ${join(additions, ', ')}`)
}

function definitionOf(key: string, type: ColumnType): string {
  if (key === 'id') return `${type} ${type === 'integer' ? 'GENERATED BY DEFAULT AS IDENTITY ' : ''}PRIMARY KEY`
  if (key === 'createdAt' || key === 'updatedAt') return 'timestamptz(3) DEFAULT now()'
  return type === 'timestamptz' ? 'timestamptz(3)' : type
}
