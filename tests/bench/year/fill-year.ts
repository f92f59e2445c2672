import type { Database } from '../../../server/database/connection'
import { sumUpAllLogs } from '../../../server/database/log-sums'
import { json, raw, sql } from '../../../server/database/sql'
import { classTree, divisionId } from '../../../server/demo/demo-school'
import { greenValley } from '../../../server/demo/green-valley'
import { addLogs } from './logs'

const STANDARDS = ['VI', 'VII', 'VIII', 'IX', 'X']
const LETTERS = ['A', 'B', 'C', 'D', 'E']
export const CLASS_SIZE = 60
const ASSIGNMENTS_OF_A_CLASS = 24

/** "teacher1" teaches the first one, with "pupil1" to "pupil60"; "teacher2" the second, and so on. */
export const divisions = STANDARDS.flatMap((standard) => LETTERS.map((letter) => divisionId(standard, letter)))

const site = greenValley.uuid

/**
 * Gives the demo school a year: 1,500 learners in 25 classes, 600 assignments and half a million logs. Everybody has
 * the demo password. A class gets an assignment of 10 exercises every 15 days; its newest one has 40, and is running.
 * The tenth exercise of a task is for the teacher, who is three assignments behind.
 */
export async function fillYear(database: Database): Promise<void> {
  await database.transaction(async () => {
    await addClasses(database)
    await addPeople(database)
    await addAssignments(database)
    await withoutUpkeep(database, () => addLogs(database, site))
    await sumUpAllLogs(database)
  })
  await database.rows(raw('VACUUM ANALYZE'))
}

function addClasses(database: Database) {
  const classes = { ...greenValley.classes, ...Object.fromEntries(STANDARDS.map((standard) => [standard, LETTERS])) }
  return database.rows(sql`
    UPDATE defs SET keydata = ${json({ children: [classTree({ ...greenValley, classes })] })}
    WHERE site_uuid = ${site} AND keyid = 'class_hierarchy'`)
}

/** The teacher of a class has the roll number 0. */
async function addPeople(database: Database) {
  await database.rows(sql`
    CREATE TEMPORARY TABLE year_people ON COMMIT DROP AS
    SELECT md5(account)::uuid::text AS uid, account, class::integer, division, roll
    FROM unnest(${divisions}::text[]) WITH ORDINALITY AS classes (division, class),
      generate_series(0, ${CLASS_SIZE}::integer) AS roll,
      LATERAL (SELECT CASE roll WHEN 0 THEN 'teacher' || class ELSE 'pupil' || (class - 1) * ${CLASS_SIZE} + roll END)
        AS named (account)`)
  await database.rows(sql`
    INSERT INTO users (site_uuid, is_synced, uid, username, password, passcode, password_recovery, recovery_answers,
      status, loggedin, activity_status, session_round)
    SELECT site_uuid, false, year_people.uid, account || '@green', password, '', password_recovery, recovery_answers,
      true, false, '', 0
    FROM year_people, users WHERE username = 'learner1@green'`)
  await database.rows(sql`
    INSERT INTO user_roles (site_uuid, is_synced, user_id, role_id)
    SELECT site_uuid, false, year_people.uid, roles.uid FROM year_people
    JOIN roles ON site_uuid = ${site} AND title = CASE roll WHEN 0 THEN 'Trainer' ELSE 'learner' END`)
  await database.rows(sql`
    INSERT INTO user_profile (site_uuid, is_synced, user_uid, name, gender, roll_no, belongs_to, class_assigned)
    SELECT ${site}, false, uid,
      jsonb_build_object('firstname', initcap(account), 'middlename', '', 'lastname', initcap(right(uid, 6))),
      'Female', roll, CASE roll WHEN 0 THEN '' ELSE division END, CASE roll WHEN 0 THEN jsonb_build_array(division) END
    FROM year_people`)
}

async function addAssignments(database: Database) {
  await database.rows(sql`
    CREATE TEMPORARY TABLE year_exercises ON COMMIT DROP AS
    WITH kinds AS (
      SELECT asset_uid, content #>> '{content,info,asset_type_alias}' AS kind FROM assets
    ), choice AS (
      SELECT array_agg(DISTINCT asset_uid) FILTER (WHERE kind IN ('MC', 'TF', 'FIB', 'COMP')) AS marked,
        min(asset_uid) FILTER (WHERE kind = 'REC') AS spoken
      FROM kinds
    )
    SELECT class, uid AS teacher, age, part, place,
      md5(concat('assignment', class, '.', age))::uuid::text AS assignment,
      md5(concat('task', class, '.', age, '.', part))::uuid::text AS task,
      CASE place WHEN 10 THEN spoken ELSE marked[1 + (age + part + place) % cardinality(marked)] END AS asset,
      now() - make_interval(days => age * 15 + 8 + class % 5) AS commences
    FROM choice, year_people, generate_series(0, ${ASSIGNMENTS_OF_A_CLASS - 1}::integer) AS age,
      generate_series(1, CASE age WHEN 0 THEN 4 ELSE 1 END) AS part, generate_series(1, 10) AS place
    WHERE roll = 0`)
  await database.rows(sql`
    INSERT INTO tasks (site_uuid, is_synced, uid, title, description, remarks, created_by, tags, tasktype, product_uid,
      data1, estimated_time, "isDeleted", "createdAt", "updatedAt")
    SELECT ${site}, false, task, concat('Lesson ', ${ASSIGNMENTS_OF_A_CLASS} - age, '.', part), '', '', teacher,
      '{"tags": []}', 'assets', (SELECT min("productId") FROM products),
      jsonb_build_object(
        'exersices', jsonb_agg(asset ORDER BY place), 'evaluationExe', jsonb_agg(asset) FILTER (WHERE place = 10)),
      600, false, commences, commences
    FROM year_exercises GROUP BY task, age, part, teacher, commences ORDER BY commences`)
  await database.rows(sql`
    INSERT INTO assignment (site_uuid, is_synced, uid, title, description, remarks, created_by, tasks, learners,
      commences, expiries, estimated_time, isexam, "isDeleted", "createdAt", "updatedAt")
    SELECT ${site}, false, assignment, concat('Homework ', ${ASSIGNMENTS_OF_A_CLASS} - age), '', '', teacher,
      jsonb_build_object('tasks', jsonb_agg(task ORDER BY part)),
      (SELECT jsonb_build_object('learners', jsonb_agg(uid ORDER BY roll)) FROM year_people
        WHERE class = year_exercises.class AND roll > 0),
      commences, commences + interval '14 days', 600 * count(*), false, false, commences, commences
    FROM year_exercises WHERE place = 1 GROUP BY assignment, class, age, teacher, commences ORDER BY commences`)
}

/** Indexes are made much faster afterwards than kept right log by log. */
async function withoutUpkeep(database: Database, work: () => Promise<void>) {
  const indexes = await database.rows<{ name: string; definition: string }>(sql`
    SELECT indexrelid::regclass::text AS name, pg_get_indexdef(indexrelid) AS definition FROM pg_index
    WHERE indrelid = 'user_logs'::regclass AND NOT indisprimary`)
  for (const { name } of indexes) await database.rows(raw(`DROP INDEX ${name}`))
  await database.rows(raw('ALTER TABLE user_logs DISABLE TRIGGER USER'))
  await work()
  await database.rows(raw('ALTER TABLE user_logs ENABLE TRIGGER USER'))
  for (const { definition } of indexes) await database.rows(raw(definition))
}
