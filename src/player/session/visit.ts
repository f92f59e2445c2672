import type { AssetContent } from '@records/asset-content'
import { exerciseTypeOf } from '@/exercises/exercise-types'
import type { PlayerOptions } from './player-options'

/** An answer as it was when the learner submitted it. */
export interface KeptAttempt {
  /** Which attempt it was, from 1. */
  number: number
  answer: unknown
  /** Milliseconds since the exercise was entered or started again. */
  duration: number
}

/** What has happened to the exercise on screen since it was entered, and what the bar offers for it now. */
export interface Visit {
  startTime: number
  /** The answers submitted, for the record. */
  kept: KeptAttempt[]
  /** The record is written. */
  isLogged: boolean
  /** Attempts made. */
  currentattemptnum: number
  /** Submit is offered; the next three are Show Answer, Next and, on the last exercise, Finish. */
  attempt_but: boolean
  show_ans_but: boolean
  nextbutton: boolean
  finish_last: boolean
  /** The learner asked for the key. */
  accessshowans: boolean
}

/** The options as they hold for this exercise: what people evaluate has one attempt and no key. */
export function optionsFor(exercise: AssetContent, options: PlayerOptions): PlayerOptions {
  const isEvaluated = exerciseTypeOf(exercise.content.info)?.rules.isEvaluatedByPeople?.(exercise)
  return isEvaluated ? { ...options, noofattempts: 1, showanswerfunctionality: false } : options
}

/** The learner comes to an exercise, by whatever road. There is always a way on, now or after an attempt. */
export function enter(exercise: AssetContent, options: PlayerOptions, isReview = false): Visit {
  const visit: Visit = {
    startTime: Date.now(),
    kept: [],
    isLogged: false,
    currentattemptnum: 0,
    attempt_but: false,
    show_ans_but: false,
    nextbutton: false,
    finish_last: false,
    accessshowans: isReview,
  }
  const rules = exerciseTypeOf(exercise.content.info)?.rules
  if (isReview || rules?.isSelfPaced?.(exercise)) return visit
  if (rules && (rules.canSubmit?.(exercise) ?? true)) {
    if (Number(options.noofattempts) > 0) return { ...visit, attempt_but: true }
    if (options.showanswerfunctionality) return { ...visit, show_ans_but: true }
  }
  return { ...visit, nextbutton: true, finish_last: true }
}

/** The exercise is done: Next, or Finish on the last one, takes the place of Submit and Show Answer. */
export function done(visit: Visit, isLast: boolean): Visit {
  const wayOn = isLast ? { finish_last: true } : { nextbutton: true, accessshowans: false }
  return { ...visit, attempt_but: false, show_ans_but: false, ...wayOn }
}

export function hasTriesLeft({ currentattemptnum }: Visit, { noofattempts }: PlayerOptions): boolean {
  return currentattemptnum < Number(noofattempts)
}

/** A wrong answer: another try while there is one, then the key where it may be seen, else the way on. */
export function afterWrongAnswer(visit: Visit, options: PlayerOptions, isLast: boolean): Visit {
  if (hasTriesLeft(visit, options)) return visit
  return options.showanswerfunctionality ? { ...visit, attempt_but: false, show_ans_but: true } : done(visit, isLast)
}
