/*
 * Checks how joined lines are counted, logged and reviewed against a key of three lines, and when
 * a new line is refused.
 */
import type { AssetContent } from '@records/content/asset-content'
import { expect, test, vi } from 'vitest'
import { joined, svgDraw, type Line } from './svg-draw'

vi.mock('@/api/server-client', () => ({}))

// Two of the three sources belong to one destination.
const key = ['farm', 'farm', 'sea'].map((id, source): Line => ({ source, belongsTo: id, destination: id }))
const content = { info: { asset_type_alias: 'INTERACT' }, epage: { options: {} } }
const item: AssetContent = { content, fetched: { parts: key } }
/**
 * The fourth line leaves the "sea" source but ends at "farm", so it is wrong and lifts the total
 * to 4.
 */
const surplus = [...key, { source: 2, belongsTo: 'sea', destination: 'farm' }]

test('every try is recorded and reviewed with its own total', () => {
  const tries = [surplus, key.slice(1), key]
  // Each log counts all the tries but has the total of its own lines; the review takes from each
  // log the try at that log's place.
  const answers = tries.map((lines) => svgDraw.logged?.(item, lines, tries))
  expect(answers[0]).toEqual({
    allAnswers: ['farm|farm', 'farm|farm', 'sea|sea', 'sea|farm'],
    totalCount: 4,
    correctCount: 3,
    attempted: true,
    attempts: [3, 2, 3],
  })
  expect(svgDraw.review(item, { answers, ratings: [] }).map(({ rows }) => rows[0]?.pieces)).toEqual([
    ['3/4', { isRight: false }],
    ['2/3', { isRight: false }],
    ['3/3', { isRight: true }],
  ])
})

test('only the same two boxes cannot be joined twice', () => {
  // Sources 0 and 1 may share "farm", and source 2 may reach two destinations; only the repeated
  // four are dropped.
  expect([...surplus, ...surplus].reduce(joined, [])).toEqual(surplus)
})
