import { useSinglePresses } from '@/mixins/recording/slips'
import type { ScriptRunner } from '../../script/runner'
import { useTimers } from '../../script/timers'

const FOOTER_ANSWERS_AFTER = 1_000

/** The presses of a button: each that counts runs its next step, in a group's footer a moment later. */
export function usePresses(id: string, caller: 'button' | 'groupFooter', runner: ScriptRunner) {
  const { later } = useTimers()
  const isSinglePress = useSinglePresses()
  let nextCount = -1
  /** The step that ran last. */
  let lastRun = -1

  function answer() {
    if (runner.innerButClick(nextCount, id, caller)) lastRun = nextCount
    else nextCount = Math.max(nextCount - 1, lastRun)
  }

  return function press() {
    if (!isSinglePress() && runner.isRecordingStep(nextCount, id)) return
    nextCount++
    if (caller === 'groupFooter') later(FOOTER_ANSWERS_AFTER, answer)
    else answer()
  }
}
