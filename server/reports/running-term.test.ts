/*
 * Checks which start date is taken for the running term's when today is 1 June 2026.
 */
import { expect, test } from 'vitest'
import { beginOfTerm } from './running-term'

test.each([
  ['a school without any term', [], undefined],
  ['a term without a start date', ['2025-06-01', ''], undefined],
  ['a term on its first day', ['2025-06-01', '2026-06-01'], '2026-06-01'],
  ['a next term whose days are known already', ['2025-06-01', '2026-06-02'], '2025-06-01'],
  ['a first term that is still to come', ['2026-06-02'], undefined],
])('%s', (_name, days, first) => {
  const terms = days.map((start_date) => ({ start_date }))
  // An empty date sorts before every day, so in last place it is chosen and becomes undefined.
  expect(beginOfTerm(terms, '2026-06-01')).toBe(first)
})
