import { reactive, ref } from 'vue'
import { useRouter } from 'vue-router'
import { countRecords } from '@/api/count-records'
import { LINE_PATIENCE, within } from '@/api/within'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { notify, notifyFailure } from '@/mixins/screen/notices'
import { openScreen } from '@/store/screens'
import { useSession } from '@/store/session'
import { storage } from '@/store/storage'
import type { useExam } from './exam'
import type { ExerciseSession } from '../session/exercise-session'
import type { PlayerParameters } from '../session/player-options'

/** The ways out of the player: back to where it was opened, or over the rating to the summary. */
export function useFinish(parameters: PlayerParameters, session: ExerciseSession, exam: ReturnType<typeof useExam>) {
  const { pagefrom, isExam, course, backdata, ExList } = parameters
  const { assignmentID, sessionUid, isLearner } = session
  const router = useRouter()
  const { insertLog } = useActivityLog()

  const ratingModal = ref(false)
  /** Thumbs, from 1 to 5; 0 = none yet. */
  const ratingAssignment = ref(0)

  async function goBack() {
    storage.remove('eexam')
    if (pagefrom === 'course' && course) await openScreen('coursedynamic', { with: course, replace: true })
    else if (pagefrom === 'Report' && backdata) await router.replace(backdata)
    else await router.replace({ name: pagefrom === 'assi-container' ? 'assi-container' : 'dashboard' })
  }

  /** The Close of the instruction bar. A running exam is not left by accident. */
  function close() {
    if (isExam) exam.isStopAsked = true
    else void goBack()
  }

  async function finishTest() {
    session.pause = 'finish'
    if (pagefrom === 'course' || (pagefrom === 'assi-container' && !isLearner)) await goBack()
    else await askForRating()
    session.pause = undefined
  }

  /** Each assignment is rated once. */
  async function askForRating() {
    const query = { actor: useSession().auth.user?.uid, target: assignmentID, verb: 'ratingAssignment' }
    try {
      const ratings = await within(LINE_PATIENCE, countRecords('user-logs', query))
      // Its time may have run out meanwhile.
      if (exam.examMessage) return
      exam.stopClock()
      if (ratings) await finishEvent()
      else ratingModal.value = true
    } catch (error) {
      notifyFailure(error, 'The server cannot be reached. Your answers are safe: please press Finish again.')
    }
  }

  async function giveRateToAssignment() {
    if (!ratingAssignment.value) {
      notify('Please give your feedback')
      return
    }
    ratingModal.value = false
    await insertLog({
      verb: 'ratingAssignment',
      target: assignmentID,
      outcome: { learnerRating: ratingAssignment.value, session_uid: sessionUid },
    })
    await finishEvent()
  }

  async function finishEvent() {
    if (isExam) exam.endExam('Thank you! Your Exam is completed.')
    else await openSummary()
  }

  async function openSummary(totalTime?: number) {
    const summary = { ExList, assignmentID, sessionUid, totalTime }
    await openScreen('assignmentSummaryReport', { with: summary, replace: true })
  }

  /** "done" below the exam's last word. A sitting that was refused has nothing to sum up. */
  async function viewExamReport() {
    if (exam.refusal) await goBack()
    else await openSummary(await exam.closeExam())
  }

  return reactive({ ratingModal, ratingAssignment, giveRateToAssignment, viewExamReport, close, finishTest })
}
