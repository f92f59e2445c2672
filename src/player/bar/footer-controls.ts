import type { ExerciseRules } from '@/exercises/contract/contract'
import type { Slide } from '@/exercises/contract/exercise-host'
import type { PlayerParameters } from '../session/player-options'
import { hasFailed, nextStep, type Visit } from '../session/visit'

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
  const step = nextStep(visit)
  const isFree = movesFreely || hasFailed(visit) || situation.cannotRecord
  const leadsOn = (move: 'next' | 'finish') => isFree || offers.includes(move) || step === 'the way on'
  // After an attempt that was not right, the way leads onwards for as long as there is one.
  const leadsBack = isLast || !visit.currentattemptnum || visit.accessshowans
  const isDone = isFree || offers.includes('next') || isCorrect || (step === 'the way on' && leadsBack)
  // An exam's answer is given once.
  const mayGoBack = movesFreely || (!isExam && (offers.includes('prev') || (options.showpreviousbutton && isDone)))
  const onFirstSlide = !slide?.index
  const onLastSlide = !slide || slide.index >= slide.count - 1
  return {
    submit: isReady && step === 'Submit' ? submitLabel(visit) : undefined,
    showAnswer: isReady && step === 'Show Answer',
    refresh: isReady && offers.includes('refresh'),
    prev: !isFirst && onFirstSlide && pagefrom !== 'assi-container' && mayGoBack,
    next: !isLast && onLastSlide && leadsOn('next'),
    finish: isLast && onLastSlide && pagefrom !== 'Report' && leadsOn('finish'),
  }
}

function submitLabel({ currentattemptnum, options: { noofattempts } }: Visit): string {
  return noofattempts === 1 ? 'Submit' : `Submit (${currentattemptnum + 1} of ${noofattempts})`
}

/** In a group, the slide follows the exercise's number, and the slides are what is counted. */
export function pageLabel(exCounter: number, exLength: number, slide?: Slide): string {
  return slide ? `Page ${exCounter + 1}.${slide.index + 1} of ${slide.count}` : `Page ${exCounter + 1} of ${exLength}`
}
