import { NotFound } from '@feathersjs/errors'
import type { Assignment } from '@records/work/assignment'
import { type AttemptContext, percentOf } from '@records/work/attempts'
import type { Caller } from '../access/caller'
import { hasBegunFor, viewFor } from '../access/reach'
import type { Database } from '../database/connection'
import { allOf, raw, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { type Period, touches } from './period'

// The one calculation behind every report, so that the same work shows the same numbers everywhere.
// It says in SQL what records/work/attempts.ts says for the attempts that a screen holds.

/** The assignments that the caller may see and the conditions name. A deleted one is in no report. */
export const assignmentsOf = (caller: Caller, ...conditions: Sql[]) =>
  sql`SELECT * FROM ${viewFor(caller, tables.assignment)} WHERE NOT "isDeleted" AND ${allOf(conditions)}`

/** Whether an assignment was open in the period. */
export const isOpenIn = (period: Period) => touches(period, raw('commences'), raw('expiries'))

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
  /** Without what has not begun for the learner in question. */
  begunOnly?: boolean
}

/** Each assignment with each of the learners that it was given to, and with its `contexts`: all there is to do, in order. */
const given = ({ assignments, learners, begunOnly }: Work) => sql`
  WITH chosen AS MATERIALIZED (
    SELECT id, uid, site_uuid, title, commences, expiries, "createdAt", learners, ARRAY(
      SELECT jsonb_strip_nulls(jsonb_build_object('taskID', task.uid, 'assetId', asset.uid))
      FROM jsonb_array_elements_text(tasks -> 'tasks') WITH ORDINALITY AS task (uid, place)
      CROSS JOIN LATERAL (SELECT data1 FROM tasks WHERE uid = task.uid AND site_uuid = assignment.site_uuid LIMIT 1) AS found
      LEFT JOIN jsonb_array_elements_text(data1 -> 'exersices') WITH ORDINALITY AS asset (uid, place) ON TRUE
      WHERE asset.uid IS NOT NULL OR data1 ? 'media'
      ORDER BY task.place, asset.place) AS contexts
    FROM (${assignments}) AS assignment WHERE learners -> 'learners' ?| ${learners})
  SELECT id, uid, site_uuid, title, expiries, "createdAt", contexts, learner FROM chosen AS assignment, LATERAL (
    SELECT DISTINCT learner FROM jsonb_array_elements_text(learners -> 'learners') AS learner
    WHERE learner = ANY(${learners})) AS assigned
  WHERE ${begunOnly ? hasBegunFor(raw('learner')) : raw('TRUE')}`

/**
 * The attempts of one row of `given`: those in the period count, and of these the newest at a context is its `latest`.
 * OFFSET keeps the database from working out a log's columns more than once. The school is asked about outside: among
 * many schools the database takes it for as rare as the learner, and would read the logs of all who have the assignment.
 */
const attempts = ({ period }: Work) => sql`
  SELECT *, counts AND 1 = row_number() OVER (PARTITION BY place ORDER BY counts DESC, at DESC, id DESC) AS latest
  FROM (
    SELECT id, site_uuid, "createdAt" AS at, array_position(given.contexts, context_key) AS place,
      ${period ? touches(period, raw('"createdAt"')) : raw('TRUE')} AS counts,
      coalesce((outcome ->> 'genericScore')::numeric, 0) AS score, log_time(verb, outcome) AS time,
      outcome ->> 'isEvaluated' = 'pending' AS waits, outcome #>> '{assetType,value}' AS type
    FROM user_logs
    WHERE verb = 'attemptAssignment' AND actor = given.learner AND target = given.uid
    OFFSET 0) AS logs
  WHERE place IS NOT NULL AND site_uuid = given.site_uuid`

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
  return database.report<Result>(sql`
    SELECT uid, title, expiries, learner, cardinality(contexts) AS total, sums.*
    FROM (${given(work)}) AS given, LATERAL (
      SELECT count(*) FILTER (WHERE latest)::integer AS attempted,
        coalesce(sum(score) FILTER (WHERE latest), 0)::float8 AS points,
        coalesce(sum(score) FILTER (WHERE latest AND type = 'WS'), 0)::float8 AS "wordSpellPoints",
        coalesce(sum(score) FILTER (WHERE latest AND type = 'BINGO'), 0)::float8 AS "bogglePoints",
        coalesce(sum(time) FILTER (WHERE counts), 0) AS time,
        coalesce(bool_or(waits) FILTER (WHERE latest), FALSE) AS waits,
        min(at) AS began
      FROM (${attempts(work)}) AS attempts) AS sums
    ORDER BY "createdAt", id`)
}

/** The contexts of one assignment, and each learner's latest scores in whole percent, by their place from 1 on. */
export function percentsOf(database: Database, work: Work) {
  return database.report<{
    learner: string
    contexts: AttemptContext[]
    percents: Partial<Record<number, number>> | null
  }>(sql`
    SELECT learner, to_jsonb(contexts) AS contexts,
      (SELECT jsonb_object_agg(place, round(score * 100)) FROM (${attempts(work)}) AS attempts WHERE latest) AS percents
    FROM (${given(work)}) AS given`)
}

export const sumOf = (results: Result[], figure: 'total' | 'points' | 'wordSpellPoints' | 'bogglePoints' | 'time') =>
  results.reduce((sum, result) => sum + result[figure], 0)

/** The mark for these results together. */
export const markOf = (results: Result[]) => percentOf(sumOf(results, 'points'), sumOf(results, 'total'))
