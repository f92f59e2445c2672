import type { AssetContent } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { ratingScore, ratingWords } from '@records/work/rating'
import type { AttemptOutcome } from '@records/work/user-log'
import type { ExerciseRules } from '@/exercises/contract/contract'
import type { Activity } from '@/mixins/ActivityLogMixin'
import { elapsedTime } from '@/store/stopwatch'
import { isMissing, type Visit } from '../session/visit'
import { attemptScores } from './score'

/** An exercise that is being left, and all that its record depends on. */
export interface Work {
  exercise: AssetContent
  /** Missing for an asset that cannot be played. */
  rules?: ExerciseRules
  taskID: string
  visit: Visit
  /** The learner's own stars for the rows of the answer. */
  stars: (number | null)[]
  /** The assignment has a teacher evaluate this exercise. */
  isForTeacher: boolean
  isLearner: boolean
  /** It has no Resume. */
  isExam: boolean
  /** Practised from the course browser, where nothing is scored. */
  isCourse: boolean
}

/** What is written down of an exercise: its attempts, or that it was seen. */
export function recordOf(work: Work): Pick<Activity, 'verb' | 'context' | 'outcome'> | undefined {
  const { exercise, taskID, visit, isLearner, isCourse } = work
  const { assetId } = exercise
  const outcome = outcomeOf(work)
  if (!isLearner) {
    const { assetType } = outcome ?? seen(work, 'practice')
    const duration = elapsedTime() - visit.enteredAt
    const time = { ...seen(work, assetType.group), duration, attempts: null, genericScore: null, isEvaluated: null }
    return { verb: 'courseView', context: { assetId }, outcome: time }
  }
  return outcome && { verb: isCourse ? 'courseView' : 'attemptAssignment', context: { taskID, assetId }, outcome }
}

function outcomeOf(work: Work): AttemptOutcome | undefined {
  const { exercise, rules, visit, isExam } = work
  const isTried = visit.kept.length > 0
  // What has not come was never seen: it is offered again.
  if (!isTried && isMissing(visit) && !isExam) return undefined
  if (!rules || (!isTried && visit.state !== 'ready')) return unscored(work)
  try {
    const hasNoSubmit = rules.canSubmit?.(exercise) === false && !rules.isSelfPaced?.(exercise)
    const isPresentation = hasNoSubmit || rules.isPresentation || isOn(exercise.content.info.is_presentation)
    const shown = seen(work, isPresentation ? 'presentation' : 'practice')
    if (visit.kept.length) return { ...shown, ...attemptOutcome(work, rules) }
    return isPresentation ? shown : undefined
  } catch (error) {
    console.error('An exercise cannot be scored', error)
    return unscored(work)
  }
}

function seen({ exercise, visit }: Work, group: AttemptOutcome['assetType']['group']): AttemptOutcome {
  const { info } = exercise.content
  return {
    attempts: 1,
    userAnswer: null,
    actualAnswer: null,
    genericScore: 1,
    isEvaluated: isOn(info.is_presentation) ? 'complete' : 'auto',
    duration: visit.kept[0]?.duration ?? elapsedTime() - visit.startTime,
    assetType: { group, value: info.asset_type_alias },
  }
}

/** What could not be played or scored completes its assignment, and earns nothing. Answers stay as they were given. */
function unscored(work: Work): AttemptOutcome {
  const given = work.visit.kept.map(({ answer, duration }) => ({ ans: answer, duration }))
  return { ...seen(work, 'presentation'), genericScore: null, userAnswer: given.length ? given : null }
}

function attemptOutcome(work: Work, rules: ExerciseRules): Partial<AttemptOutcome> {
  const { exercise, visit, isCourse } = work
  const tries = visit.kept.map(({ answer }) => answer)
  const duration = visit.kept.reduce((sum, attempt) => sum + attempt.duration, 0)
  if (rules.outcome && rules.isSelfPaced?.(exercise)) {
    return {
      duration,
      ...rules.outcome(exercise, tries[0], { duration, noofattempts: Number(visit.options.noofattempts), isCourse }),
    }
  }
  const { scores, ...evaluation } = evaluate(work, rules)
  return {
    attempts: visit.currentattemptnum,
    userAnswer: visit.kept.map(({ answer, duration }, position) => ({
      ans: rules.logged ? rules.logged(exercise, answer, tries) : answer,
      duration,
      score: scores[position],
    })),
    actualAnswer: rules.key?.(exercise) ?? '',
    duration,
    ...evaluation,
  }
}

type Evaluation = { scores: (number | string)[] } & Partial<AttemptOutcome>

/** By the key, or by people: the learner with stars at once, a teacher later where the assignment asks for it. */
function evaluate({ exercise, visit, stars, isForTeacher, isCourse }: Work, rules: ExerciseRules): Evaluation {
  if (rules.isAlwaysForTeacher) return { scores: [0], genericScore: 0, isEvaluated: 'pending' }
  if (visit.isForPeople) {
    const studentEvaluation = ratingWords(stars)
    // Work that nobody is asked to rate counts in full, like a page that is only looked at.
    const isToBeRated = isForTeacher || rules.isRatedByLearner
    const genericScore = isToBeRated ? ratingScore(studentEvaluation) : 1
    const byLearner = { scores: [0], studentEvaluation, genericScore }
    if (isForTeacher) return { ...byLearner, isEvaluated: 'pending' }
    return { ...byLearner, isEvaluated: 'complete', teacherEval: ['noevaluation'], comments: '', teacherRec: null }
  }
  if (isCourse) return { scores: [], genericScore: 0 }
  const scores = attemptScores(exercise, rules, visit.kept, Number(visit.options.noofattempts))
  return { scores, genericScore: Math.max(...scores.map(Number)) }
}
