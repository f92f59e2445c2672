/*
 * Checks the whole list of open steps for each state, so a step wrongly open fails as surely as
 * one wrongly closed.
 */
import { expect, test } from 'vitest'
import { hindranceOf, type Step } from './term-steps'

const steps: Step[] = ['Stop Term', 'Passout', 'Promote', 'Distribute Learners', 'Activate Term']

test.each<[object, Step[]]>([
  [{ isRunning: true, pending: 1 }, ['Stop Term']],
  [{ pending: 1, unplaced: 1 }, ['Passout', 'Promote']],
  [{ unplaced: 1 }, ['Passout', 'Distribute Learners']],
  [{ unnumbered: 1 }, ['Passout', 'Distribute Learners']],
  [{}, ['Passout', 'Activate Term']],
])('with %j the way is open to %j', (state, open) => {
  // A row names only what differs from a stopped term with nothing left to do.
  const progress = { isRunning: false, pending: 0, unplaced: 0, unnumbered: 0, ...state }
  expect(steps.filter((step) => !hindranceOf(step, progress))).toEqual(open)
})
