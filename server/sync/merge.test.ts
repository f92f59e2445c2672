import { expect, test } from 'vitest'
import { mergeLogs } from './merge'
import { SEED_TIME } from './seeds'

const [monday, friday] = ['2026-03-02T10:00:00.000Z', '2026-03-06T10:00:00.000Z']
const waiting = { isEvaluated: 'pending' }
const closed = { isEvaluated: 'complete' }
const rated = { isEvaluated: 'complete', teacherEval: ['good'] }

// prettier-ignore
test.each<[string, ours: [string, object?], theirs: [string, object?], { isSynced?: true; hosted?: true }, 'ours' | 'theirs']>([
  ['the later change wins', [friday], [monday], {}, 'ours'],
  ['a slow clock loses nothing that only its side has changed', [friday], [monday], { isSynced: true }, 'theirs'],
  ['the seed of a new server replaces nothing', [monday], [SEED_TIME], { isSynced: true, hosted: true }, 'ours'],
  ["of two seeds the hosted server takes the school's", [SEED_TIME], [SEED_TIME], { hosted: true }, 'theirs'],
  ['and the school keeps it', [SEED_TIME], [SEED_TIME], {}, 'ours'],
  ['a waiting attempt replaces no evaluation', [monday, rated], [friday, waiting], { isSynced: true }, 'ours'],
  ['an evaluation replaces a book that was closed later', [friday, closed], [monday, rated], {}, 'theirs'],
  ['of two evaluations the later wins', [monday, rated], [friday, rated], {}, 'theirs'],
])('%s', (_, ours, theirs, state, winner) => {
  const row = (side: string, [updatedAt, outcome]: [string, object?]) => ({ side, updatedAt, outcome })
  const meeting = { ours: row('ours', ours), theirs: row('theirs', theirs), isSynced: false, hosted: false, ...state }
  expect(mergeLogs(meeting).side).toBe(winner)
})
