import { contextsOf, latestAttempts, roundedPoints } from '@records/work/attempts'
import type { Task } from '@records/work/task'
import type { AttemptLog } from '@records/work/user-log'

export type TaskOfWork = Pick<Task, 'uid' | 'title' | 'tasktype' | 'data1'>

/** What one learner has done with the tasks of an assignment; the attempts come oldest first. */
export function workOf(tasks: TaskOfWork[], attempts: AttemptLog[]) {
  const contexts = contextsOf(tasks)
  const forTeacher = tasks.flatMap(({ data1 }) => data1.evaluationExe ?? [])
  const latest = latestAttempts(contexts, attempts).flatMap((log) => log ?? [])

  /** One for each context that was attempted, in the order played. */
  const attempted = latest.map(({ context: { taskID, assetId } }) => {
    const logs = attempts.filter(({ context }) => context.taskID === taskID && context.assetId === assetId)
    return {
      assetId,
      taskName: tasks.find(({ uid }) => uid === taskID)?.title ?? '',
      logs,
      duration: logs.reduce((sum, { outcome }) => sum + outcome.duration, 0),
    }
  })
  const placeOf = ({ logs }: (typeof attempted)[number]) => attempts.findIndex((log) => log === logs[0])
  const unmarked = latest.filter(({ context }) => !forTeacher.includes(context.assetId ?? '')).map((log) => log.outcome)
  const self = unmarked.filter(({ studentEvaluation }) => studentEvaluation).length
  // Reading along goes to the teacher although no task can ask for it.
  const unasked = unmarked.filter((one) => !one.studentEvaluation && (one.isEvaluated === 'pending' || one.teacherEval))
  const teacher = forTeacher.length + unasked.length

  return {
    isMedia: tasks.at(-1)?.tasktype === 'media',
    total: contexts.length,
    attempted,
    byFirstAttempt: [...attempted].sort((one, other) => placeOf(one) - placeOf(other)),
    /** Sum of the latest scores. */
    points: latest.reduce((sum, { outcome }) => sum + Number(outcome.genericScore), 0),
    evaluatedBy: { auto: contexts.length - self - teacher, teacher, self },
  }
}

export type LearnerWork = ReturnType<typeof workOf>

/** The rings beside the list of attempts, in percent cut toward zero. */
export function ringsOf({ total, attempted, points }: LearnerWork) {
  const ring = (label: string, count: number, colour: string) => ({
    label,
    percent: Math.floor(Math.round(count * 100) / total),
    colour,
  })
  return [
    ring(`Total Assets: ${total}`, total, '#3F51B5'),
    ring(`Attempted: ${attempted.length}`, attempted.length, '#FF9800'),
    ring(`Correct: ${roundedPoints(points).toFixed(2)}`, points, '#43A047'),
    ring(`Score: ${roundedPoints(points).toFixed(2)}`, points, '#2196F3'),
  ]
}
