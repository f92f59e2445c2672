import { onBeforeUnmount } from 'vue'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { onBusEvent } from '@/mixins/EventBus'
import { notify } from '@/mixins/notices'
import { useExercises } from '@/store/exercises'
import { recordOf } from './attempt-record'
import type { ExerciseSession } from '../session/exercise-session'

/** Writes down what was done at the exercise on screen, once for each visit to it. */
export function useAttemptLog(session: ExerciseSession) {
  const store = useExercises()
  const { insertLog } = useActivityLog()
  let isTold = false

  /** Resolves when the server has the record, or when it is clear that it waits on this device. */
  async function doLog(): Promise<void> {
    if (session.visit.isLogged) return
    session.visit.isLogged = true
    const record = recordOf({
      exercise: session.currentExJson,
      taskID: session.taskID,
      visit: session.visit,
      options: session.options,
      stars: store.studentEvaluation,
      isForTeacher: store.evaluationExeOrNot.includes(session.currentExJson.assetId ?? ''),
      isLearner: session.isLearner,
      isCourse: session.pagefrom === 'course',
    })
    if (!record) return
    const target = record.verb === 'attemptAssignment' ? session.assignmentID : null
    const isWritten = await insertLog({ ...record, target, session_uid: session.sessionUid })
    if (isWritten || isTold) return
    isTold = true
    notify('Your answers are kept on this device. They will be sent as soon as the server can be reached.')
  }

  /** Whoever closes the page instead of pressing Next keeps what was submitted, once nothing more can be tried. */
  function logWhatIsDone() {
    const { kept, nextbutton, finish_last } = session.visit
    if (kept.length && (nextbutton || finish_last)) void doLog()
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
