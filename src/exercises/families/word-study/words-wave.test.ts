/*
 * Checks the rules for recorded words without a server: how recordings are stored by sentence and
 * word, when an exercise may go on without them, and how the review lines them up with ratings.
 */
import type { AssetContent } from '@records/content/asset-content'
import { expect, test, vi } from 'vitest'
import { withRecording, wordsWave } from './words-wave'

vi.mock('@/api/server-client', () => ({}))

const item = (options: object, fetched: unknown = []): AssetContent => ({
  content: { info: { asset_type_alias: 'WW' }, epage: { options: { content: [{}, {}, {}], ...options } } },
  fetched,
})

// Sentence 1 gets words 1 and 3, so word 2 becomes null; sentence 2 has no entry at all and is
// still logged as null.
test('a recording takes the place of its word, and the holes before it stay', () => {
  const first = withRecording([], 1, 1, 'old')
  const answer = withRecording(withRecording(first, 1, 3, 'fourth'), 1, 1, 'new')
  expect(wordsWave.logged?.(item({}), answer, [])).toEqual([[null], [[null, 'new', null, 'fourth']], [null]])
})

test('a learner who cannot record is not held up', () => {
  expect(wordsWave.canSubmit?.(item({}))).toBe(false)
  expect(wordsWave.canSubmit?.(item({ action: { allow_record: 0 } }))).toBe(false)
  expect(wordsWave.isAnswered(item({}, [[{ media: {} }], []]), [])).toBe(true)
})

// The longer of the two lists sets the number of words: three ratings give three. A rating that is
// no list counts as empty, so the two uploads decide.
test.each([
  [[['', 'good', '']], ['a.', '', 'Not Attempted', 'b.', 'good', 'id', 'c.', '', 'Not Attempted']],
  [['noevaluation'], ['a.', undefined, 'Not Attempted', 'b.', undefined, 'id']],
])('the review pairs each word with its rating: %j', (ratings, expected) => {
  const [list] = wordsWave.review(item({}), { answers: [[[[null, 'id']]]], ratings })
  const pieces = list?.rows[0]?.pieces.map((piece) => (typeof piece === 'string' ? piece : Object.values(piece)[0]))
  expect(pieces).toEqual(expected)
})
