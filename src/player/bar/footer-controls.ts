import type { PlayerOptions, PlayerParameters } from '../session/player-options'
import { hasTriesLeft, type Visit } from '../session/visit'

export interface Situation {
  visit: Visit
  options: PlayerOptions
  pagefrom: PlayerParameters['pagefrom']
  isFirst: boolean
  isLast: boolean
  /** The last check found everything right. */
  isCorrect: boolean
  /** Trainers and the in-charge look through exercises freely. */
  isTrainer: boolean
}

/** Which buttons the bar shows. None is ever shown that cannot be pressed. */
export function footerControls({ visit, options, pagefrom, isFirst, isLast, isCorrect, isTrainer }: Situation) {
  const mayGoBack = options.showpreviousbutton && (visit.accessshowans || isCorrect || visit.finish_last)
  return {
    submit: visit.attempt_but && hasTriesLeft(visit, options) ? submitLabel(visit, options) : undefined,
    showAnswer: visit.show_ans_but && options.showanswerfunctionality,
    prev: !isFirst && pagefrom !== 'assi-container' && (isTrainer || mayGoBack),
    next: !isLast && (isTrainer || visit.nextbutton),
    finish: isLast && pagefrom !== 'Report' && (isTrainer || visit.accessshowans || visit.finish_last),
  }
}

function submitLabel({ currentattemptnum }: Visit, { noofattempts }: PlayerOptions): string {
  return noofattempts === 1 ? 'Submit' : `Submit (${currentattemptnum + 1} of ${noofattempts})`
}
