import type { AssetContent } from '@records/asset-content'
import { isOn } from '@records/is-on'
import { ratingScore, ratingWords } from '@records/rating'
import type { AttemptOutcome } from '@records/user-log'
import type { ExerciseRules } from '@/exercises/contract/contract'
import { exerciseTypeOf } from '@/exercises/exercise-types'
import type { Activity } from '@/mixins/ActivityLogMixin'
import type { PlayerOptions } from '../session/player-options'
import { attemptScores } from './score'
import type { Visit } from '../session/visit'

/** An exercise that is being left, and all that its record depends on. */
export interface Work {
  exercise: AssetContent
  taskID: string
  visit: Visit
  options: PlayerOptions
  /** The learner's own stars for the rows of the answer. */
  stars: (number | null)[]
  /** The assignment has a teacher evaluate this exercise. */
  isForTeacher: boolean
  isLearner: boolean
  /** Practised from the course browser, where nothing is scored. */
  isCourse: boolean
}

/** What is written down of an exercise: its attempts, or that a presentation was seen. */
export function recordOf(work: Work): Pick<Activity, 'verb' | 'context' | 'outcome'> | undefined {
  const { exercise, taskID, visit, isLearner, isCourse } = work
  const { assetId, content } = exercise
  const rules = exerciseTypeOf(content.info)?.rules
  const isPresentation = !rules || rules.isPresentation || isOn(content.info.is_presentation)
  const assetType: AttemptOutcome['assetType'] = {
    group: isPresentation ? 'presentation' : 'practice',
    value: content.info.asset_type_alias,
  }
  const seen = {
    attempts: 1,
    userAnswer: null,
    actualAnswer: null,
    genericScore: 1,
    isEvaluated: isOn(content.info.is_presentation) ? 'complete' : 'auto',
    duration: visit.kept[0]?.duration ?? Date.now() - visit.startTime,
    assetType,
  }
  if (!isLearner) {
    const outcome = { ...seen, attempts: null, genericScore: null, isEvaluated: null }
    return { verb: 'courseView', context: { assetId }, outcome }
  }
  const isAttempted = rules && visit.kept.length > 0
  if (!isAttempted && !isPresentation) return undefined
  return {
    verb: isCourse ? 'courseView' : 'attemptAssignment',
    context: { taskID, assetId },
    outcome: isAttempted ? { ...attemptOutcome(work, rules), assetType } : seen,
  }
}

function attemptOutcome(work: Work, rules: ExerciseRules): Omit<AttemptOutcome, 'assetType'> {
  const { exercise, visit } = work
  const { scores, ...evaluation } = evaluate(work, rules)
  return {
    attempts: visit.currentattemptnum,
    userAnswer: visit.kept.map(({ answer, duration }, position) => ({
      ans: rules.logged ? rules.logged(exercise, answer) : answer,
      duration,
      score: scores[position],
    })),
    actualAnswer: rules.key?.(exercise) ?? '',
    duration: visit.kept.reduce((sum, { duration }) => sum + duration, 0),
    ...evaluation,
  }
}

type Evaluation = { scores: (number | string)[] } & Pick<AttemptOutcome, 'genericScore' | 'isEvaluated'> &
  Partial<AttemptOutcome>

/** By the key, or by people: the learner with stars at once, a teacher later where the assignment asks for it. */
function evaluate({ exercise, visit, options, stars, isForTeacher, isCourse }: Work, rules: ExerciseRules): Evaluation {
  if (rules.isEvaluatedByPeople?.(exercise)) {
    const studentEvaluation = ratingWords(stars)
    const byLearner = { scores: [0], studentEvaluation, genericScore: ratingScore(studentEvaluation) }
    if (isForTeacher) return { ...byLearner, isEvaluated: 'pending' }
    return { ...byLearner, isEvaluated: 'complete', teacherEval: ['noevaluation'], comments: '', teacherRec: null }
  }
  const isEvaluated = isOn(exercise.content.info.is_presentation) ? 'complete' : 'auto'
  if (isCourse) return { scores: [], genericScore: 0, isEvaluated }
  const scores = attemptScores(exercise, rules, visit.kept, Number(options.noofattempts))
  return { scores, genericScore: Math.max(...scores.map(Number)), isEvaluated }
}
