/*
 * Runs learners through the steps of a change of term and checks where they end. The first table
 * chains steps through `termSteps`, the second moves a learner between divisions.
 */
import { expect, test } from 'vitest'
import { awaits, statusAfterMove, type TermStep, termSteps } from './term-states'
import type { TermState } from '../people/user-profile'

/**
 * A step that does not await the current status is skipped, so from "" without promotion "place",
 * "number" and "activate" all leave "pending".
 */
const after = (steps: TermStep[], first: TermState | null) =>
  steps.reduce((status, step) => (awaits(step, status) ? termSteps[step].to : status), first)

test.each<[TermState | null, TermStep[], TermState]>([
  [null, ['stop', 'promote', 'place', 'number', 'activate'], ''],
  ['', ['stop', 'keepBack', 'place', 'number', 'activate'], ''],
  ['commit', ['stop', 'passOut'], 'passout'],
  ['complete', ['stop', 'promote', 'passOut'], 'done'],
  ['', ['stop', 'place', 'number', 'activate'], 'pending'],
  ['passout', ['stop', 'promote', 'place'], 'passout'],
  ['lc', ['stop', 'passOut'], 'lc'],
  ['inactive', ['stop'], 'inactive'],
])('a learner who is %j is, after %j, %j', (first, steps, last) => {
  expect(after(steps, first)).toBe(last)
})

// Cutting at the last "_" makes "school_iv" the standard of "school_iv_a"; the same division
// changes nothing.
test.each<[TermState, string, TermState]>([
  ['pending', 'school_v_a', 'done'],
  ['pending', 'school_iv_b', 'detain'],
  ['pending', 'school_iv_a', 'pending'],
  ['', 'school_v_a', ''],
])('a learner of IV-A who is %j and comes to %s is %j', (status, to, moved) => {
  expect(statusAfterMove(status, 'school_iv_a', to)).toBe(moved)
})
