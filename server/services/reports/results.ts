import { NotFound } from '@feathersjs/errors'
import type { Assignment } from '@records/assignment'
import { percentOf } from '@records/attempts'
import type { Caller } from '../../access/caller'
import { viewFor } from '../../access/reach'
import type { Database } from '../../database/connection'
import { allOf, raw, type Sql, sql } from '../../database/sql'
import { tables } from '../../database/tables'
import { type Period, touches } from './period'

// The one calculation behind every report, so that the same work shows the same numbers everywhere.
// It says in SQL what records/attempts.ts says for the attempts that a screen holds.

/** The assignments that the caller may see and the conditions name. A deleted one is in no report. */
export const assignmentsOf = (caller: Caller, ...conditions: Sql[]) =>
  sql`SELECT * FROM ${viewFor(caller, tables.assignment)} WHERE NOT "isDeleted" AND ${allOf(conditions)}`

/** One assignment as a report's subject, or a refusal where it is not the caller's to see. */
export async function oneAssignment(database: Database, caller: Caller, uid: unknown) {
  const assignments = assignmentsOf(caller, sql`uid = ${String(uid)}`)
  const [found] = await database.rows<Assignment>(assignments)
  if (!found) throw new NotFound('There is no such assignment')
  return { assignments, learners: learnersSeen(caller, found) }
}

/** Whose results at an assignment are the caller's business. */
export function learnersSeen({ kind, uid, children }: Caller, { learners: { learners } }: Assignment): string[] {
  if (kind === 'learner') return [uid]
  return kind === 'parent' ? learners.filter((learner) => children.includes(learner)) : learners
}

/** The work that a report is about. */
export interface Work {
  assignments: Sql
  learners: string[]
  /** Only attempts in it count. */
  period?: Period
}

/** The steps of the calculation, each a table for the next. A context is one thing to do; `place` counts them from 1. */
const steps = ({ assignments, learners, period }: Work) => sql`
  WITH chosen AS MATERIALIZED (${assignments}),
  given AS MATERIALIZED (
    SELECT chosen.id AS assignment, learner
    FROM chosen, unnest(${learners}::text[]) AS learner
    WHERE chosen.learners -> 'learners' ? learner),
  contexts AS MATERIALIZED (
    SELECT chosen.id AS assignment, chosen.uid AS target, task.uid AS "taskID", asset.uid AS "assetId",
      row_number() OVER (PARTITION BY chosen.id ORDER BY task.place, asset.place) AS place
    FROM chosen
    CROSS JOIN jsonb_array_elements_text(chosen.tasks -> 'tasks') WITH ORDINALITY AS task (uid, place)
    JOIN tasks ON tasks.uid = task.uid AND tasks.site_uuid = chosen.site_uuid
    LEFT JOIN jsonb_array_elements_text(data1 -> 'exersices') WITH ORDINALITY AS asset (uid, place) ON TRUE
    WHERE chosen.id IN (SELECT assignment FROM given) AND (asset.uid IS NOT NULL OR data1 ? 'media')),
  attempts AS (
    SELECT assignment, actor AS learner, place, id, "createdAt",
      ${period ? touches(period, raw('"createdAt"')) : raw('TRUE')} AS counts,
      coalesce((outcome ->> 'genericScore')::numeric, 0) AS score, log_time(verb, outcome) AS time,
      outcome ->> 'isEvaluated' = 'pending' AS waits, outcome #>> '{assetType,value}' AS type
    FROM user_logs JOIN contexts ON contexts.target = user_logs.target AND "taskID" = context_key ->> 'taskID'
      AND coalesce("assetId", '') = coalesce(context_key ->> 'assetId', '')
    WHERE verb = 'attemptAssignment' AND actor = ANY(${learners})),
  latest AS (
    SELECT DISTINCT ON (assignment, learner, place) assignment, learner, place, counts, score, waits, type,
      sum(time) FILTER (WHERE counts) OVER context AS time, min("createdAt") OVER context AS began
    FROM attempts WINDOW context AS (PARTITION BY assignment, learner, place)
    ORDER BY assignment, learner, place, counts DESC, "createdAt" DESC, id DESC)`

/** How one learner stands with one assignment. */
export interface Result extends Pick<Assignment, 'uid' | 'title' | 'expiries'> {
  learner: string
  /** Number of contexts. */
  total: number
  attempted: number
  /** Sum of the latest attempts' scores, each from 0 to 1; the next two are the share of two games in it. */
  points: number
  wordSpellPoints: number
  bogglePoints: number
  /** Milliseconds of all attempts. */
  time: number
  /** A latest attempt waits for the teacher. */
  waits: boolean
  /** When the learner first attempted something, whatever the period. */
  began: string | null
}

/** A result for each of the learners and each assignment given to them, the oldest assignment first. */
export function resultsOf(database: Database, work: Work): Promise<Result[]> {
  return database.report<Result>(sql`${steps(work)},
    totals AS (SELECT assignment, count(*) AS total FROM contexts GROUP BY assignment),
    sums AS (
      SELECT assignment, learner, min(began) AS began, sum(time) AS time,
        count(*) FILTER (WHERE counts) AS attempted,
        sum(score) FILTER (WHERE counts) AS points,
        sum(score) FILTER (WHERE counts AND type = 'WS') AS word_spell,
        sum(score) FILTER (WHERE counts AND type = 'BINGO') AS boggle,
        bool_or(waits) FILTER (WHERE counts) AS waits
      FROM latest GROUP BY assignment, learner)
    SELECT uid, title, expiries, learner, began, coalesce(total, 0)::integer AS total,
      coalesce(attempted, 0)::integer AS attempted, coalesce(points, 0)::float8 AS points,
      coalesce(word_spell, 0)::float8 AS "wordSpellPoints", coalesce(boggle, 0)::float8 AS "bogglePoints",
      coalesce(time, 0) AS time, coalesce(waits, FALSE) AS waits
    FROM given JOIN chosen ON id = assignment
    LEFT JOIN totals USING (assignment) LEFT JOIN sums USING (assignment, learner)
    ORDER BY "createdAt", id`)
}

/** For each exercise of an assignment, in order, the latest score of those who attempted it, in whole percent. */
export function percentsByExercise(database: Database, work: Work) {
  return database.report<{ taskID: string; assetId: string; percents: Partial<Record<string, number>> }>(sql`
    ${steps(work)}
    SELECT "taskID", "assetId",
      coalesce(jsonb_object_agg(learner, round(score * 100)) FILTER (WHERE learner IS NOT NULL), '{}') AS percents
    FROM contexts LEFT JOIN latest USING (assignment, place)
    WHERE "assetId" IS NOT NULL
    GROUP BY place, "taskID", "assetId" ORDER BY place`)
}

export const sumOf = (results: Result[], figure: 'total' | 'points' | 'wordSpellPoints' | 'bogglePoints' | 'time') =>
  results.reduce((sum, result) => sum + result[figure], 0)

/** The mark for these results together. */
export const markOf = (results: Result[]) => percentOf(sumOf(results, 'points'), sumOf(results, 'total'))
