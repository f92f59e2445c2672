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

/** What has happened to the exercise on screen since it was entered. What the bar offers follows from it. */
export interface Visit {
  /** Whether it is on screen, waits for what it fetches, did not get that, or cannot be played at all. */
  state: 'ready' | 'preparing' | 'unprepared' | 'broken'
  /** The options as they hold for this exercise. */
  options: PlayerOptions
  waitsFor: 'an answer' | 'the end of a game' | 'nothing'
  /** People evaluate it: there is one attempt, and neither verdict nor key. */
  isForPeople: boolean
  /** When it was entered; `startTime` is that of the try. */
  enteredAt: number
  startTime: number
  /** The id that its record has from the beginning. */
  logUid: string
  /** The answers submitted, for the record. */
  kept: KeptAttempt[]
  /** The record is out of the page's hands. */
  isLogged: boolean
  /** Attempts made. */
  currentattemptnum: number
  /** What came of the last attempt. "Correct answer!" stays until it is closed, and only then is all `done`. */
  result?: 'wrong' | 'right' | 'done'
  /** The key is shown. */
  accessshowans: boolean
}

/** The learner comes to an exercise, by whatever road. */
export function enter(
  exercise: AssetContent,
  rules: ExerciseRules | undefined,
  options: PlayerOptions,
  isReview = false,
): Visit {
  const visit: Visit = {
    state: 'broken',
    options,
    waitsFor: 'nothing',
    isForPeople: false,
    enteredAt: elapsedTime(),
    startTime: elapsedTime(),
    logUid: uid(),
    kept: [],
    isLogged: false,
    currentattemptnum: 0,
    accessshowans: isReview,
  }
  if (!rules || exercise.isUnusable) return visit
  try {
    if (!canBePlayed(exercise, rules)) return visit
    return { ...visit, state: rules.prepare ? 'preparing' : 'ready', ...expected(exercise, rules, options) }
  } catch (error) {
    console.error('An exercise cannot be entered', error)
    return visit
  }
}

function expected(exercise: AssetContent, rules: ExerciseRules, options: PlayerOptions): Partial<Visit> {
  if (rules.isSelfPaced?.(exercise)) return { waitsFor: 'the end of a game' }
  if (rules.canSubmit?.(exercise) === false) return {}
  if (!rules.isEvaluatedByPeople?.(exercise)) return { waitsFor: 'an answer' }
  const oneAttempt = { ...options, noofattempts: 1, showanswerfunctionality: false }
  return { waitsFor: 'an answer', isForPeople: true, options: oneAttempt }
}

/** It has not come, or not yet. */
export const isMissing = ({ state }: Visit): boolean => state === 'preparing' || state === 'unprepared'

export const hasFailed = ({ state }: Visit): boolean => state === 'unprepared' || state === 'broken'

export function hasTriesLeft({ currentattemptnum, options }: Visit): boolean {
  return currentattemptnum < Number(options.noofattempts)
}

/** Nothing more can be tried: the answer is right, out of tries, or handed in. */
export const isFinished = (visit: Visit): boolean =>
  visit.result === 'wrong' ? !hasTriesLeft(visit) : visit.result !== undefined

/** The one thing that is offered next. There is always a way on, now or after an attempt. */
export function nextStep(visit: Visit): 'Submit' | 'Show Answer' | 'the way on' | undefined {
  if (visit.waitsFor === 'nothing' || visit.accessshowans || visit.result === 'done') return 'the way on'
  if (visit.waitsFor === 'the end of a game' || visit.result === 'right') return undefined
  if (hasTriesLeft(visit)) return 'Submit'
  return visit.options.showanswerfunctionality ? 'Show Answer' : 'the way on'
}
