/*
 * Checks how a teacher's ratings become a completed outcome, and how the recordings of a book are
 * read from an attempt. attempt builds a pending outcome around the given answers, and evaluated
 * passes it on with an empty comment and no recording.
 */
import type { ItemRating } from '@records/work/evaluation'
import type { AttemptOutcome } from '@records/work/user-log'
import { expect, test, vi } from 'vitest'
import { answersOf } from '../attempt'
import { evaluatedOutcome } from './evaluation'

// The attempt module imports the server client, which is replaced by an empty module here;
// answersOf and evaluatedOutcome do not use it.
vi.mock('@/api/server-client', () => ({}))

const attempt = (value: string, ans: unknown[]): AttemptOutcome => ({
  attempts: 1,
  userAnswer: [{ ans, duration: 900, score: 0 }],
  actualAnswer: '',
  genericScore: 0,
  isEvaluated: 'pending',
  duration: 900,
  assetType: { group: 'practice', value },
})
/**
 * Without its own number of entries an exercise has one for each item.
 */
const evaluated = (outcome: AttemptOutcome, totalQue: number, teacherEvalAns: ItemRating[], entries = totalQue) =>
  evaluatedOutcome(outcome, { totalQue, entries }, { teacherEvalAns, teacherComment: '' })

// prettier-ignore
test.each<[items: number, given: ItemRating[], stored: ItemRating[], score: number]>([
  [3, ['poor', 'belowaverage', 'average'], ['poor', 'belowaverage', 'average'], 0.4000000000000001],
  [2, ['', 'good'], [null, 'good'], 0.4],
  [3, [], [null, null, null], 0],
  [1, ['average', 'perfect'], ['average'], 0.6],
  [0, [], [], 0],
  [3, [['perfect', ''], ['perfect'], []], [['perfect', ''], ['perfect'], []], 0.5],
])('%i items rated %j are stored as %j and score %d', (items, given, teacherEval, genericScore) => {
  // Three answers are enough for every row of the table, as evaluatedOutcome throws only when
  // there are fewer answers than entries. It stores one rating for each entry: the surplus
  // 'perfect' is dropped, and '' or a gap becomes null, while an empty list is truthy and stays.
  const outcome = attempt('REC', [['a'], ['b'], ['c']])
  const completed = { ...outcome, teacherEval, genericScore, comments: '', teacherRec: null, isEvaluated: 'complete' }
  expect(evaluated(outcome, items, given)).toEqual(completed)
})

test('an attempt with fewer answers than items is not completed', () => {
  expect(() => evaluated(attempt('REC', [['a']]), 2, ['good', 'good'])).toThrow('do not match')
})

test('the recordings of a book keep their pages', () => {
  const pages = [
    { recordedAudio: null },
    { recordedAudio: 'two' },
    { recordedAudio: 'null' },
    {},
    { recordedAudio: 'five' },
  ]
  // Null, the text 'null' and a missing recording all become an empty string instead of being left
  // out, so the position in the list still tells the page.
  expect(answersOf(attempt('BOOK', pages))).toEqual(['', 'two', '', '', 'five'])
})
