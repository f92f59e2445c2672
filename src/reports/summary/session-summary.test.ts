/*
 * Checks how summaryOf counts, scores and times a sitting, with repeated attempts, an exercise
 * left out and one that stands in two tasks.
 */
import type { AttemptLog, AttemptOutcome } from '@records/work/user-log'
import { expect, test } from 'vitest'
import { summaryOf } from './session-summary'

let id = 0
/**
 * The logs share one createdAt, so only their ids and their order tell which of two attempts is
 * the later.
 */
const log = (taskID: string, assetId: string, value: string, outcome: Partial<AttemptOutcome>) =>
  ({
    id: id++,
    createdAt: '2026-03-05T10:00:00.000Z',
    context: { taskID, assetId },
    outcome: { duration: 60_000, assetType: { group: 'practice', value }, ...outcome },
  }) as AttemptLog

const contexts = ['choice', 'gaps', 'reading', 'recording', 'words', 'not attempted'].map((assetId) => ({
  taskID: 'monday',
  assetId,
}))

test('counts each exercise of the sitting once, by who evaluates it', () => {
  const logs = [
    log('monday', 'choice', 'MC', { isEvaluated: 'auto', genericScore: 0 }),
    log('monday', 'choice', 'MC', { isEvaluated: 'auto', genericScore: 1 }),
    log('monday', 'gaps', 'FIB', { isEvaluated: 'auto', genericScore: 0.5 }),
    log('monday', 'reading', 'REC', { isEvaluated: 'pending', genericScore: 0.8 }),
    log('monday', 'recording', 'REC', { isEvaluated: 'complete', genericScore: 0.6 }),
    log('monday', 'words', 'WORD', { isEvaluated: 'auto', genericScore: 1 }),
  ]
  // Five exercises have an outcome, so the time is 5 * 60,000; the first try at the choice adds
  // nothing. The score is 1 + 0.5, from the automatic ones that are not presented. The completed
  // recording is neither automatic nor pending, and so falls to selfevaluate: 4 - 2 - 1.
  expect(summaryOf(contexts, logs)).toEqual({
    totalAssets: 6,
    iltAssets: 1,
    cbtAssets: 4,
    autoEvalAssets: 2,
    pendingEvalAssets: 1,
    selfevaluate: 1,
    score: 1.5,
    totalTimeSpent: 300_000,
  })
})

test('an exercise that stands in two tasks has a result in each', () => {
  const twice = ['monday', 'friday'].map((taskID) => ({ taskID, assetId: 'choice' }))
  const logs = [
    log('monday', 'choice', 'MC', { isEvaluated: 'auto', genericScore: 1 }),
    log('friday', 'choice', 'MC', { isEvaluated: 'auto', genericScore: 0.25 }),
  ]
  // The task is part of what tells results apart: 1 + 0.25, not one result for the shared asset.
  expect(summaryOf(twice, logs)).toMatchObject({ totalAssets: 2, cbtAssets: 2, score: 1.25 })
})
