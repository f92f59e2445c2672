import { uid } from 'quasar'
import { onBeforeUnmount } from 'vue'
import { arrivalOf } from '@/api/outbox'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { onBusEvent } from '@/mixins/EventBus'
import { notify } from '@/mixins/screen/notices'
import type { ExerciseSession } from '../session/exercise-session'
import { recordOf } from './attempt-record'

/** Writes down what was done at the exercise on screen, once for each visit to it. */
export function useAttemptLog(session: ExerciseSession, { isExam = false } = {}) {
  const { insertLog } = useActivityLog()
  let isTold = false

  /** Resolves when the server has the record, or when it is clear that it waits on this device. */
  async function doLog(): Promise<void> {
    if (session.isReview || session.visit.isLogged) return
    session.visit.isLogged = true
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
    if (!record) return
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

  /**
   * Whoever closes the page instead of pressing Next keeps what was submitted, once nothing more can be tried. An exam
   * is not opened again, so there every try is the last.
   */
  function logWhatIsDone() {
    const { isFinished, kept } = session.visit
    if (isFinished || (isExam && kept.length)) void doLog()
  }
  onBusEvent('before-sign-out', logWhatIsDone)
  // The browser's tab is closed, or loaded anew: the record waits on the device.
  window.addEventListener('pagehide', logWhatIsDone)
  onBeforeUnmount(() => {
    window.removeEventListener('pagehide', logWhatIsDone)
    logWhatIsDone()
  })

  return { doLog }
}
