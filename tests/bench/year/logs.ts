/*
 * Fills `user_logs` with what a school's people would leave behind, computed inside the database.
 * The temporary tables `year_people` and `year_exercises` must exist, and all must run in one
 * transaction, as the table made here is dropped at its end. It first settles who sat down to
 * which assignment and when; the learners' logs and the evaluations are then derived from these
 * sittings.
 */
import type { AttemptOutcome } from '@records/work/user-log'
import type { Database } from '../../../server/database/connection'
import { json, type Sql, sql } from '../../../server/database/sql'

/** An exercise with gaps, as far as right as `score` says. */
export const markedOutcome = (score: number): AttemptOutcome => ({
  attempts: 1,
  userAnswer: [{ ans: [['went'], ['sat'], ['caught']], duration: 40_000, score: score.toFixed(2) }],
  actualAnswer: [['went'], ['sat'], ['caught']],
  genericScore: score,
  isEvaluated: 'auto',
  duration: 40_000 + score * 20_000,
  assetType: { group: 'practice', value: 'FIB' },
})

const waiting: AttemptOutcome = {
  attempts: 1,
  userAnswer: [{ ans: [['a-recording']], duration: 70_000, score: 0 }],
  actualAnswer: '',
  genericScore: 0,
  isEvaluated: 'pending',
  duration: 70_000,
  assetType: { group: 'practice', value: 'REC' },
}
const evaluated: AttemptOutcome = { ...waiting, isEvaluated: 'complete', genericScore: 0.8, teacherEval: ['good'] }
/**
 * Seven outcomes, three of them fully right. The query below picks by remainder, and its arrays
 * count from 1: roll 3 at place 4 in the first sitting gives 12 % 7 = 5, so the sixth, a score of
 * 1.
 */
const marked = [0, 0.25, 0.5, 0.75, 1, 1, 1].map(markedOutcome)

/** What the people of `year_people` did with the exercises of `year_exercises`. */
export async function addLogs(database: Database, site: string): Promise<void> {
  // `logs` must select seven columns in the order named here. The star passes on all seven, so
  // `at` fills "createdAt", and its repetition "updatedAt".
  const add = (logs: Sql) =>
    database.rows(sql`
      INSERT INTO user_logs (site_uuid, is_synced, uid, actor, verb, target, context, outcome, session_uid,
        "createdAt", "updatedAt")
      SELECT ${site}, false, md5(random()::text)::uuid, *, at
      FROM (${logs}) AS logs (actor, verb, target, context, outcome, session_uid, at)`)

  // One in twelve stays away from an assignment, and one in twenty does it a second time.
  await database.rows(sql`
    CREATE TEMPORARY TABLE year_sittings ON COMMIT DROP AS
    SELECT uid AS learner, roll, sitting, assignment, teacher, age,
      md5(concat(uid, assignment, sitting))::uuid::text AS session_uid,
      commences + make_interval(days => roll % 3 + sitting * 2, secs => roll) AS begun
    FROM year_exercises JOIN year_people ON year_people.class = pupils AND roll BETWEEN 1 AND class_size,
      generate_series(0, 1) AS sitting
    WHERE part = 1 AND place = 1 AND (roll + age) % 12 > 0 AND (sitting = 0 OR (roll + age) % 20 = 1)
    ORDER BY begun`)
  // Temporary tables get no statistics by themselves, and the joins below would be planned on
  // guesses.
  await database.rows(sql`ANALYZE year_sittings, year_exercises`)

  // `OFFSET 0` keeps the subquery apart, so that a context is built once for each exercise and not
  // again for each learner. Part 2, place 3 is answered 23 minutes after the beginning.
  await add(sql`
    SELECT learner, 'attemptAssignment', assignment, context,
      CASE WHEN place < 10 THEN (${marked.map((one) => JSON.stringify(one))}::jsonb[])[1 + (roll * place + sitting) % 7]
        WHEN age < 3 THEN ${json(waiting)} ELSE ${json(evaluated)} END,
      session_uid, begun + (part * 10 + place) * interval '1 minute'
    FROM year_sittings JOIN (
      SELECT assignment, part, place, jsonb_build_object('taskID', task, 'assetId', asset) AS context
      FROM year_exercises OFFSET 0) AS exercises USING (assignment)`)
  // The casts are needed: a bare NULL would leave the subquery as text, which a jsonb column
  // refuses. The logout after an hour follows the last possible answer, at minute 50.
  await add(sql`
    SELECT learner, verb, NULL, NULL::jsonb, NULL::jsonb, NULL, begun + hours * interval '1 hour'
    FROM year_sittings, (VALUES ('login', 0), ('logout', 1)) AS verbs (verb, hours)`)
  await add(sql`
    SELECT learner, 'courseView', NULL, jsonb_build_object('assetId', asset),
      '{"duration": 90000, "assetType": {"group": "practice", "value": "FIB"}}'::jsonb, NULL, begun + interval '1 day'
    FROM year_sittings JOIN year_exercises USING (assignment) WHERE part = 1 AND place = 1`)

  const evaluation = { oldValue: { outcome: waiting }, newValue: { outcome: { ...evaluated, duration: 45_000 } } }
  // The same limit of age as for the learners' outcomes: what is still waiting there has no
  // evaluation here.
  await add(sql`
    SELECT teacher, 'evaluateAssignment', assignment, jsonb_build_object('taskID', task, 'assetId', asset),
      ${json(evaluation)}, NULL, begun + interval '5 days'
    FROM year_sittings JOIN year_exercises USING (assignment, teacher, age) WHERE place = 10 AND age >= 3`)
  await add(sql`
    SELECT teacher, verb, target, NULL::jsonb,
      jsonb_build_object('duration', 300000, 'action', action, 'value', '{"oldValue": "", "newValue": ""}'::jsonb),
      NULL, commences
    FROM year_exercises,
      LATERAL (VALUES ('task', task, 'create'), ('assignment', assignment, 'create/assign')) AS made (verb, target, action)
    WHERE part = 1 AND place = 1`)
}
