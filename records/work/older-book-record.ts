import type { AttemptOutcome } from './user-log'

export const ONLY_LAST_RECORDING = '(Only last recording available)'

/** A book has been read anew, and its recordings replace those of this attempt: it says so and waits for no teacher. */
export function closedOutcome(outcome: AttemptOutcome): AttemptOutcome {
  const comments = outcome.comments ?? ''
  return {
    ...outcome,
    comments: comments.includes(ONLY_LAST_RECORDING) ? comments : comments + ONLY_LAST_RECORDING,
    isEvaluated: outcome.isEvaluated === 'pending' ? 'complete' : outcome.isEvaluated,
  }
}
