import { uid } from 'quasar'
import { arrivalOf } from '@/api/outbox'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { notify } from '@/mixins/screen/notices'
import type { ExercisesInPlay } from '../session/exercises-in-play'
import { recordOf } from './attempt-record'

/** Writes down what was done at the exercise on screen, once for each visit to it. Only the way out calls it. */
export function useAttemptLog(session: ExercisesInPlay) {
  const { insertLog } = useActivityLog()
  let isTold = false
  let arrival = Promise.resolve()

  /** Resolves when the server has the visit's record, or when it is clear that it waits on this device. */
  function doLog(): Promise<void> {
    if (session.isPreview || session.isReview || session.visit.isLogged) return arrival
    const record = recordOf({
      exercise: session.currentExJson,
      rules: session.type?.rules,
      taskID: session.taskID,
      visit: session.visit,
      stars: session.store.studentEvaluation,
      isForTeacher: session.isForTeacher,
      isLearner: session.isLearner,
      isCourse: session.pagefrom === 'course',
    })
    if (!record) return arrival
    session.visit.isLogged = true
    return (arrival = send(record))
  }

  async function send(record: NonNullable<ReturnType<typeof recordOf>>): Promise<void> {
    const logUid = uid()
    const target = record.verb === 'attemptAssignment' ? session.assignmentID : null
    if (target) followUp(logUid)
    const isWritten = await insertLog({ ...record, uid: logUid, target, session_uid: session.sessionUid })
    if (isWritten || isTold) return
    isTold = true
    notify('Your answers are kept on this device. They will be sent as soon as the server can be reached.')
  }

  function followUp(logUid: string) {
    const { currentExJson, type, visit, assignmentID } = session
    const last = visit.kept[visit.kept.length - 1]
    if (!last || !type?.rules.afterRecord) return
    arrivalOf(logUid)
      .then(() => type.rules.afterRecord?.(currentExJson, last.answer, { logUid, assignmentID }))
      .catch((error) => console.warn('The record is written, but the step after it failed', error))
  }

  return { doLog }
}
