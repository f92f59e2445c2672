import type { ExerciseRules } from '@/exercises/contract/contract'
import type { Slide } from '@/exercises/contract/exercise-host'
import type { PlayerParameters } from '../session/player-options'
import { hasFailed, hasTriesLeft, type Visit } from '../session/visit'

export interface Situation {
  visit: Visit
  offers?: ExerciseRules['offers']
  slide?: Slide
  pagefrom: PlayerParameters['pagefrom']
  isExam?: boolean
  isFirst: boolean
  isLast: boolean
  /** The last check found everything right. */
  isCorrect: boolean
  movesFreely: boolean
  /** Without a microphone, it cannot be answered. */
  cannotRecord?: boolean
}

/** Which buttons the bar shows. None is ever shown that cannot be pressed. */
export function footerControls(situation: Situation) {
  const { visit, offers = [], slide, pagefrom, isExam, isFirst, isLast, isCorrect, movesFreely } = situation
  const { options } = visit
  const isReady = visit.state === 'ready'
  const hasWayOn = movesFreely || hasFailed(visit) || situation.cannotRecord
  const isFree = (move: 'next' | 'finish') => hasWayOn || offers.includes(move)
  const isDone = isFree('next') || visit.accessshowans || isCorrect || visit.finish_last
  // An exam's answer is given once.
  const mayGoBack = movesFreely || (!isExam && (offers.includes('prev') || (options.showpreviousbutton && isDone)))
  const onFirstSlide = !slide?.index
  const onLastSlide = !slide || slide.index >= slide.count - 1
  return {
    submit: isReady && visit.attempt_but && !visit.isFinished && hasTriesLeft(visit) ? submitLabel(visit) : undefined,
    showAnswer: isReady && visit.show_ans_but,
    refresh: isReady && offers.includes('refresh'),
    prev: !isFirst && onFirstSlide && pagefrom !== 'assi-container' && mayGoBack,
    next: !isLast && onLastSlide && (isFree('next') || visit.nextbutton),
    finish:
      isLast && onLastSlide && pagefrom !== 'Report' && (isFree('finish') || visit.accessshowans || visit.finish_last),
  }
}

function submitLabel({ currentattemptnum, options: { noofattempts } }: Visit): string {
  return noofattempts === 1 ? 'Submit' : `Submit (${currentattemptnum + 1} of ${noofattempts})`
}

/** In a group, the slide follows the exercise's number, and the slides are what is counted. */
export function pageLabel(exCounter: number, exLength: number, slide?: Slide): string {
  return slide ? `Page ${exCounter + 1}.${slide.index + 1} of ${slide.count}` : `Page ${exCounter + 1} of ${exLength}`
}
