import { type AttemptContext, latestAttempts, roundedPoints } from '@records/work/attempts'
import type { AttemptLog } from '@records/work/user-log'
import { isPresented } from '../attempts/asset-types'

/** What a learner has done in one sitting; only the newest attempt at an exercise counts. */
export function summaryOf(contexts: AttemptContext[], logs: AttemptLog[]) {
  const outcomes = latestAttempts(contexts, logs).flatMap((log) => log?.outcome ?? [])
  const cbt = outcomes.filter(({ assetType }) => !isPresented(assetType.value))
  const auto = cbt.filter(({ isEvaluated }) => isEvaluated === 'auto')
  const pending = cbt.filter(({ isEvaluated }) => isEvaluated === 'pending')
  return {
    totalAssets: contexts.length,
    iltAssets: outcomes.length - cbt.length,
    cbtAssets: cbt.length,
    autoEvalAssets: auto.length,
    pendingEvalAssets: pending.length,
    selfevaluate: cbt.length - auto.length - pending.length,
    /** Points of what the system could evaluate, at most one for each exercise. */
    score: roundedPoints(auto.reduce((sum, { genericScore }) => sum + Number(genericScore), 0)),
    /** Milliseconds. */
    totalTimeSpent: outcomes.reduce((sum, { duration }) => sum + duration, 0),
  }
}
