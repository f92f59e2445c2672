/*
 * Guards FORM by merging made-up records of every kind and comparing a digest of the results with
 * a fixed one. The records come from a small number generator with a fixed start, so each run
 * makes the same ones. Any change to the values, their order or the number of draws therefore
 * changes the digest too, even if merging stays the same.
 */
import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import type { ColumnType } from '../database/tables'
import { FORM } from './calls'
import { type Kind, kinds, travellingColumns } from './kinds'
import { mergeRecords, type Row } from './merge'

const days = ['2026-01-01T00:00:00.000Z', '2026-01-02T00:00:00.000Z', '2026-01-03T00:00:00.000Z']
/**
 * The blocks overlap in part, in `a` and in `y`, so that merging meets shared, differing and
 * missing entries.
 */
const blocks = [null, { in: { a: 1 } }, { in: { a: 2, b: 1 }, list: ['x', 'y'] }, { list: ['y', 'z'] }]
const ofType: Record<ColumnType, unknown[]> = {
  text: ['a', 'b', null],
  integer: [1, 2],
  boolean: [true, false],
  timestamptz: days,
  date: days,
  jsonb: blocks,
}
const page = { visitedOn: [], recordedAudio: null }
/**
 * These take precedence over the values by type.
 */
const ofColumn: Record<string, unknown[]> = {
  verb: ['attemptAssignment', 'readBook'],
  outcome: [
    { isEvaluated: 'pending', pagesRecord: [{ ...page, recordedAudio: 'one' }, page] },
    { isEvaluated: 'complete', pagesRecord: [page, { ...page, recordedAudio: 'two' }] },
    { isEvaluated: 'complete', teacherEval: ['good'], pagesRecord: [page] },
  ],
  learners: [{ learners: ['a', 'b'] }, { learners: ['b', 'c'] }],
  recovery_answers: [['one', null], ['two', 'three'], null],
}

/** The same pairs of records each time, as two servers may have them, and what becomes of each. */
function mergedPairs(kind: Kind): Row[] {
  let dice = 1
  // The first draw makes dice 48271, which among three values picks the second, as 48271 % 3 is 1.
  // Each kind starts from 1 again, whatever the kinds before it drew.
  const oneOf = (values: unknown[]) => values[(dice = (dice * 48_271) % 2_147_483_647) % values.length]
  const types = { ...kind.table.columns, ...kind.table.secret }
  const names = travellingColumns(kind)
  // The paths reach into the blocks above, as changes may be timed for a whole column or a part of
  // it.
  const paths = ['', ...names, ...names.flatMap((name) => [`${name}/in/a`, `${name}/list/`, `${name}/list/z`])]

  function madeUp(): Row {
    const entries = names.map((name) => [name, oneOf(ofColumn[name] ?? ofType[types[name] ?? 'text'])])
    // With only three times to draw from, ties between the two records occur as well. A path drawn
    // twice keeps its last time.
    const times = Array.from({ length: 8 }, () => [oneOf(paths), oneOf([1, 2, 3])])
    return { ...Object.fromEntries(entries), changed_at: Object.fromEntries(times) }
  }
  const merge = kind.merge ?? mergeRecords
  return Array.from({ length: 200 }, () => merge({ ours: madeUp(), theirs: madeUp(), hosted: dice % 2 === 0 }, kind))
}

test('two versions that would make different things of the same records refuse each other', () => {
  const merged = Object.entries<Kind>(kinds).map(([name, kind]) => [name, kind.key, mergedPairs(kind)])
  const digest = createHash('sha256').update(JSON.stringify(merged)).digest('hex').slice(0, 12)
  // Another digest here means: what travels, or how two records are merged, has changed. Then FORM grows too.
  expect({ FORM, digest }).toEqual({ FORM: 4, digest: 'cb6768677e1b' })
})
