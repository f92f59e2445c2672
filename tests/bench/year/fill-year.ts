import type { Database } from '../../../server/database/connection'
import { sumUpAllLogs } from '../../../server/database/log-sums'
import { json, raw, sql } from '../../../server/database/sql'
import { type Table, tables } from '../../../server/database/tables'
import { classTree, divisionId } from '../../../server/demo/demo-school'
import { greenValley } from '../../../server/demo/green-valley'
import { addLogs } from './logs'

/** The oldest come first: whoever is in the first classes has been here for all of the years. */
const STANDARDS = ['X', 'IX', 'VIII', 'VII', 'VI']
const LETTERS = ['A', 'B', 'C', 'D', 'E']
export const CLASS_SIZE = 60
const ASSIGNMENTS_OF_A_CLASS = 24

/** The years before the last one had smaller classes, which got an assignment of five exercises every third day. */
const former = { classSize: 24, assignments: 120 }

/** "teacher1" teaches the first one, with "pupil1" to "pupil60"; "teacher2" the second, and so on. */
export const divisions = STANDARDS.flatMap((standard) => LETTERS.map((letter) => divisionId(standard, letter)))

const site = greenValley.uuid

/**
 * Gives the demo school a year: 1,500 learners in 25 classes, 600 assignments and half a million logs. Everybody has
 * the demo password. A class gets an assignment of 10 exercises every 15 days; its newest one has 40, and is running.
 * The tenth exercise of a task is for the teacher, who is three assignments behind.
 * Five years have 12,600 assignments and three million logs: every year a standard left, and another came.
 */
export async function fillYears(database: Database, years: number): Promise<void> {
  await database.transaction(async () => {
    await addClasses(database)
    await addTerms(database, years)
    await addPeople(database, years)
    await addAssignments(database, years)
    await withoutUpkeep(database, [tables.user_logs], () => addLogs(database, site))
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

/** The running one begins before the oldest homework of the last year. */
function addTerms(database: Database, years: number) {
  const dayBefore = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10)
  const terms = Array.from({ length: years }, (_, place) => {
    const end = (years - place - 1) * 365
    return {
      id: '',
      name: `Term ${place + 1}`,
      start_date: dayBefore(end + 365),
      end_date: dayBefore(end),
      active: !end,
    }
  })
  return database.rows(sql`
    UPDATE defs SET keydata = ${json(terms)} WHERE site_uuid = ${site} AND keyid = 'academicTerm'`)
}

/** The teacher of a class has the roll number 0. Those who have left were in classes before the first one. */
async function addPeople(database: Database, years: number) {
  await database.rows(sql`
    CREATE TEMPORARY TABLE year_people ON COMMIT DROP AS
    SELECT md5(account)::uuid::text AS uid, account, class::integer, division, roll
    FROM generate_series(1 - ${(years - 1) * LETTERS.length}::integer, ${divisions.length}::integer) AS class
    LEFT JOIN unnest(${divisions}::text[]) WITH ORDINALITY AS classes (division, class) USING (class),
      generate_series(0, ${CLASS_SIZE}::integer) AS roll,
      LATERAL (SELECT CASE roll WHEN 0 THEN 'teacher' || class ELSE 'pupil' || (class - 1) * ${CLASS_SIZE} + roll END)
        AS named (account)
    WHERE class > 0 OR roll BETWEEN 1 AND ${former.classSize}`)
  await database.rows(sql`
    INSERT INTO users (site_uuid, is_synced, uid, username, password, passcode, password_recovery, recovery_answers,
      status, loggedin, activity_status, session_round)
    SELECT site_uuid, false, year_people.uid, account || '@green', password, '', password_recovery, recovery_answers,
      class > 0, false, '', 0
    FROM year_people, users WHERE username = 'learner1@green'`)
  await database.rows(sql`
    INSERT INTO user_roles (site_uuid, is_synced, user_id, role_id)
    SELECT site_uuid, false, year_people.uid, roles.uid FROM year_people
    JOIN roles ON site_uuid = ${site} AND title = CASE roll WHEN 0 THEN 'Trainer' ELSE 'learner' END`)
  await database.rows(sql`
    INSERT INTO user_profile (site_uuid, is_synced, user_uid, name, gender, roll_no, belongs_to, class_assigned)
    SELECT ${site}, false, uid,
      jsonb_build_object('firstname', initcap(account), 'middlename', '', 'lastname', initcap(right(uid, 6))),
      'Female', roll, CASE WHEN roll = 0 OR class < 1 THEN '' ELSE division END, CASE roll WHEN 0 THEN jsonb_build_array(division) END
    FROM year_people`)
}

async function addAssignments(database: Database, years: number) {
  const ofFormerYears = former.assignments * (years - 1)
  const ofAllYears = ASSIGNMENTS_OF_A_CLASS + ofFormerYears
  await database.rows(sql`
    CREATE TEMPORARY TABLE year_exercises ON COMMIT DROP AS
    WITH kinds AS (
      SELECT asset_uid, content #>> '{content,info,asset_type_alias}' AS kind FROM assets
    ), homework AS (
      SELECT age, 0 AS years_ago, 8 + age * 15 AS days_ago, ${CLASS_SIZE}::integer AS class_size
      FROM generate_series(0, ${ASSIGNMENTS_OF_A_CLASS - 1}::integer) AS age
      UNION ALL
      SELECT ${ASSIGNMENTS_OF_A_CLASS} + place, 1 + place / ${former.assignments}, 380 + place * 3, ${former.classSize}
      FROM generate_series(0, ${ofFormerYears - 1}::integer) AS place
    ), choice AS (
      SELECT array_agg(DISTINCT asset_uid) FILTER (WHERE kind IN ('MC', 'TF', 'FIB', 'COMP')) AS marked,
        min(asset_uid) FILTER (WHERE kind = 'REC') AS spoken
      FROM kinds
    )
    SELECT class, uid AS teacher, class - years_ago * ${LETTERS.length} AS pupils, class_size, age, part, place,
      md5(concat('assignment', class, '.', age))::uuid::text AS assignment,
      md5(concat('task', class, '.', age, '.', part))::uuid::text AS task,
      CASE place WHEN 10 THEN spoken ELSE marked[1 + (age + part + place) % cardinality(marked)] END AS asset,
      now() - make_interval(days => days_ago + class % 5) AS commences
    FROM choice, year_people, homework,
      generate_series(1, CASE age WHEN 0 THEN 4 ELSE 1 END) AS part, generate_series(1, 10) AS place
    WHERE roll = 0 AND (years_ago = 0 OR place NOT BETWEEN 2 AND 6)`)
  await database.rows(sql`
    INSERT INTO tasks (site_uuid, is_synced, uid, title, description, remarks, created_by, tags, tasktype, product_uid,
      data1, estimated_time, "isDeleted", "createdAt", "updatedAt")
    SELECT ${site}, false, task, concat('Lesson ', ${ofAllYears} - age, '.', part), '', '', teacher,
      '{"tags": []}', 'assets', (SELECT min("productId") FROM products),
      jsonb_build_object(
        'exersices', jsonb_agg(asset ORDER BY place), 'evaluationExe', jsonb_agg(asset) FILTER (WHERE place = 10)),
      600, false, commences, commences
    FROM year_exercises GROUP BY task, age, part, teacher, commences ORDER BY commences`)
  await database.rows(sql`
    INSERT INTO assignment (site_uuid, is_synced, uid, title, description, remarks, created_by, tasks, learners,
      commences, expiries, estimated_time, isexam, "isDeleted", "createdAt", "updatedAt")
    SELECT ${site}, false, assignment, concat('Homework ', ${ofAllYears} - age), '', '', teacher,
      jsonb_build_object('tasks', jsonb_agg(task ORDER BY part)),
      (SELECT jsonb_build_object('learners', jsonb_agg(uid ORDER BY roll)) FROM year_people
        WHERE class = pupils AND roll BETWEEN 1 AND class_size),
      commences, commences + interval '14 days', 600 * count(*), false, false, commences, commences
    FROM year_exercises WHERE place = 1 GROUP BY assignment, pupils, class_size, age, teacher, commences ORDER BY commences`)
}

/** Indexes are made much faster afterwards than kept right row by row. */
export async function withoutUpkeep(database: Database, filled: Table[], work: () => Promise<void>) {
  const names = filled.map(({ name }) => name)
  const indexes = await database.rows<{ name: string; definition: string }>(sql`
    SELECT indexrelid::regclass::text AS name, pg_get_indexdef(indexrelid) AS definition FROM pg_index
    WHERE indrelid = ANY(${names}::regclass[]) AND NOT indisprimary`)
  for (const { name } of indexes) await database.rows(raw(`DROP INDEX ${name}`))
  for (const name of names) await database.rows(raw(`ALTER TABLE ${name} DISABLE TRIGGER USER`))
  await work()
  for (const name of names) await database.rows(raw(`ALTER TABLE ${name} ENABLE TRIGGER USER`))
  for (const { definition } of indexes) await database.rows(raw(definition))
}
