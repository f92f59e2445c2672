import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { notify } from '@/mixins/notices'
import { useExercises } from '@/store/exercises'
import { recordsOf } from './attempt-record'
import type { ExerciseSession } from './exercise-session'

/** Writes down what was done at the exercise on screen, once for each visit to it. */
export function useAttemptLog(session: ExerciseSession) {
  const store = useExercises()
  const { insertLog } = useActivityLog()
  let isTold = false

  /** Resolves when the server has the records, or when it is clear that they wait on this device. */
  async function doLog(): Promise<void> {
    if (session.visit.isLogged) return
    session.visit.isLogged = true
    const records = recordsOf({
      exercise: session.currentExJson,
      taskID: session.taskID,
      visit: session.visit,
      options: session.options,
      stars: store.studentEvaluation,
      isForTeacher: store.evaluationExeOrNot.includes(session.currentExJson.assetId ?? ''),
      isLearner: session.isLearner,
      isCourse: session.pagefrom === 'course',
    })
    const written = await Promise.all(
      records.map((record) =>
        insertLog({
          ...record,
          target: record.verb === 'attemptAssignment' ? session.assignmentID : null,
          session_uid: session.sessionUid,
        }),
      ),
    )
    if (written.every(Boolean) || isTold) return
    isTold = true
    notify('Your answers are kept on this device. They will be sent as soon as the server can be reached.')
  }

  return { doLog }
}
