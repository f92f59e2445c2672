/*
 * Presses Submit on a stub session with one recording to hand in, and expects the attempt on the
 * bus only if that hand-in succeeds.
 */
import { expect, test, vi } from 'vitest'
import { nothingToSubmit } from '@/exercises/contract/contract'
import { useFooterActions } from './footer-actions'

test.each([true, false])('an answer counts only when all that was said to it has been sent: %s', async (isSent) => {
  const emit = vi.fn()
  const session = {
    visit: { options: {} },
    type: { rules: nothingToSubmit },
    recorders: { handIns: new Set(['a recorder']), handIn: async () => isSent },
    bus: { emit },
    submitting: undefined,
  }
  useFooterActions(session as never).makeAttempt()
  // The press leaves its promise on the session; before that settles, nothing has been emitted
  // either way.
  await session.submitting
  expect(emit).toHaveBeenCalledTimes(Number(isSent))
})
