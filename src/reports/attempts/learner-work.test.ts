/*
 * Runs workOf on small made-up assignments and checks the order of the exercises, who evaluates
 * them, the rings and the times of media. The attempts are written oldest first, as workOf expects
 * them.
 */
import type { AttemptLog } from '@records/work/user-log'
import { expect, test } from 'vitest'
import { ringsOf, type TaskOfWork, workOf } from './learner-work'

/**
 * The place of an attempt becomes its id and the last digit of its minute, so ten at most get a
 * valid time. A duration in the outcome replaces the usual second.
 */
const logs = (...attempts: [taskID: string, assetId: string | undefined, outcome: object][]) =>
  attempts.map(
    ([taskID, assetId, outcome], id) =>
      ({
        id,
        createdAt: `2021-07-05T09:0${id}`,
        context: { taskID, assetId },
        outcome: { duration: 1000, ...outcome },
      }) as AttemptLog,
  )

test('exercises are listed as they were first attempted, and counted by their latest attempt', () => {
  const tasks: TaskOfWork[] = [
    {
      uid: 'school',
      title: 'At school',
      tasktype: 'assets',
      data1: { exersices: ['words', 'speech'], evaluationExe: ['speech'] },
    },
    { uid: 'home', title: 'At home', tasktype: 'assets', data1: { exersices: ['dictation', 'words'] } },
  ]
  const work = workOf(
    tasks,
    logs(
      ['home', 'dictation', { genericScore: 0 }],
      ['school', 'speech', { genericScore: null, studentEvaluation: ['good'] }],
      ['home', 'words', { genericScore: 0.16, studentEvaluation: ['poor'] }],
      ['home', 'dictation', { genericScore: 1 }],
    ),
  )
  expect(work.byFirstAttempt.map(({ taskName, assetId, logs }) => [taskName, assetId, logs.length])).toEqual([
    ['At home', 'dictation', 2],
    ['At school', 'speech', 1],
    ['At home', 'words', 1],
  ])
  // Of four contexts the teacher has the speech, as its task asks; that the learner evaluated it
  // too does not count. The words at home are the learner's own, which leaves two as automatic,
  // one of them never attempted.
  expect(work.evaluatedBy).toEqual({ auto: 2, teacher: 1, self: 1 })
  // The points are 1 + 0.16, and a null score adds 0. In floating point 1.16 * 100 falls just
  // short of 116, so without rounding before the division the cut would give 28 instead of 29.
  expect(ringsOf(work).map(({ label, percent }) => [label, percent])).toEqual([
    ['Total Assets: 4', 100],
    ['Attempted: 3', 75],
    ['Correct: 1.16', 29],
    ['Score: 1.16', 29],
  ])
})

test.each([{ isEvaluated: 'pending' }, { isEvaluated: 'complete', teacherEval: ['good'] }])(
  'what goes to the teacher unasked is not called automatic: $isEvaluated',
  (outcome) => {
    const task: TaskOfWork = { uid: 'rain', title: 'Rain', tasktype: 'assets', data1: { exersices: ['reading'] } }
    expect(workOf([task], logs(['rain', 'reading', outcome])).evaluatedBy).toEqual({ auto: 0, teacher: 1, self: 0 })
  },
)

test('the views of a medium are counted and their times added', () => {
  const tasks = ['film', 'song'].map((uid): TaskOfWork => ({
    uid,
    title: uid,
    tasktype: 'media',
    data1: { media: [] },
  }))
  // Both views lack an asset id and so belong to one context: 1000 + 60,000 ms. The film was not
  // viewed and is left out.
  const work = workOf(tasks, logs(['song', undefined, {}], ['song', undefined, { duration: 60_000 }]))
  expect(work).toMatchObject({
    isMedia: true,
    attempted: [{ taskName: 'song', logs: { length: 2 }, duration: 61_000 }],
  })
})
