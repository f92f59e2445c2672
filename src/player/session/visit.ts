import type { AssetContent } from '@records/content/asset-content'
import { uid } from 'quasar'
import { canBePlayed, type ExerciseRules } from '@/exercises/contract/contract'
import { elapsedTime } from '@/store/stopwatch'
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
  /** Whether it is on screen, waits for what it fetches, did not get that, or cannot be played at all. */
  state: 'ready' | 'preparing' | 'unprepared' | 'broken'
  /** The options as they hold for this exercise. */
  options: PlayerOptions
  /** People evaluate it: there is one attempt, and neither verdict nor key. */
  isForPeople: boolean
  /** When it was entered; `startTime` is that of the try. */
  enteredAt: number
  startTime: number
  /** The id that its record has from the beginning. */
  logUid: string
  /** The answers submitted, for the record. */
  kept: KeptAttempt[]
  /** Nothing more can be tried: the answer is right, out of tries, or handed in. */
  isFinished: boolean
  /** The record is out of the page's hands. */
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

/** The learner comes to an exercise, by whatever road. There is always a way on, now or after an attempt. */
export function enter(
  exercise: AssetContent,
  rules: ExerciseRules | undefined,
  options: PlayerOptions,
  isReview = false,
): Visit {
  const visit: Visit = {
    state: 'broken',
    options,
    isForPeople: false,
    enteredAt: elapsedTime(),
    startTime: elapsedTime(),
    logUid: uid(),
    kept: [],
    isFinished: false,
    isLogged: false,
    currentattemptnum: 0,
    attempt_but: false,
    show_ans_but: false,
    nextbutton: false,
    finish_last: false,
    accessshowans: isReview,
  }
  if (!rules) return visit
  try {
    if (!canBePlayed(exercise, rules)) return visit
    const state = rules.prepare ? 'preparing' : 'ready'
    return { ...visit, state, ...(!isReview && firstOffer(exercise, rules, options)) }
  } catch (error) {
    console.error('An exercise cannot be entered', error)
    return visit
  }
}

function firstOffer(exercise: AssetContent, rules: ExerciseRules, options: PlayerOptions): Partial<Visit> {
  const wayOn = { nextbutton: true, finish_last: true }
  if (rules.isSelfPaced?.(exercise)) return {}
  if (rules.canSubmit?.(exercise) === false) return wayOn
  if (rules.isEvaluatedByPeople?.(exercise)) {
    const oneAttempt = { ...options, noofattempts: 1, showanswerfunctionality: false }
    return { isForPeople: true, options: oneAttempt, attempt_but: true }
  }
  if (Number(options.noofattempts) > 0) return { attempt_but: true }
  return options.showanswerfunctionality ? { show_ans_but: true } : wayOn
}

export const hasFailed = ({ state }: Visit): boolean => state === 'unprepared' || state === 'broken'

/** The exercise is done: Next, or Finish on the last one, takes the place of Submit and Show Answer. */
export function done(isLast: boolean): Partial<Visit> {
  const wayOn = isLast ? { finish_last: true } : { nextbutton: true, accessshowans: false }
  return { isFinished: true, attempt_but: false, show_ans_but: false, ...wayOn }
}

export function hasTriesLeft({ currentattemptnum, options }: Visit): boolean {
  return currentattemptnum < Number(options.noofattempts)
}

/** A wrong answer: another try while there is one, then the key where it may be seen, else the way on. */
export function afterWrongAnswer(visit: Visit, isLast: boolean): Partial<Visit> {
  if (hasTriesLeft(visit)) return {}
  return visit.options.showanswerfunctionality
    ? { isFinished: true, attempt_but: false, show_ans_but: true }
    : done(isLast)
}
