import { watch } from 'vue'
import { hold, sendFromClosingPage, sendOrKeep, type Whereabouts } from '@/api/outbox'
import { ownLog, type Activity } from '@/mixins/ActivityLogMixin'
import { afterPaint } from '@/mixins/screen/after-paint'
import { notify } from '@/mixins/screen/notices'
import type { ExercisesInPlay } from '../session/exercises-in-play'
import { isFinished, isMissing } from '../session/visit'
import { recordOf } from './attempt-record'

const WAITS: Record<Exclude<Whereabouts, 'on the server'>, string> = {
  'on the device': 'Your answers are kept on this device. They will be sent as soon as the server can be reached.',
  'in this page': 'This device is full: your answers are lost if you close this page before the server can be reached.',
}

/**
 * Writes down what was done at the exercise on screen, once for each visit to it. What a learner was told is on record
 * from that moment; whatever else there is, when the page is left.
 */
export function useAttemptLog(session: ExercisesInPlay) {
  let isTold = false
  let arrival = Promise.resolve()
  /** Anything of this sitting is on record: from then on, an exam cannot be begun again. */
  let isBegun = false
  /** The records of what did not come before that. */
  const missed: Activity[] = []

  /** The visit's record, as long as it is not out of this page's hands. */
  function record() {
    const { visit, pagefrom, assignmentID } = session
    if (session.isPreview || session.isReview || visit.isLogged) return undefined
    const made = recordOf({
      exercise: session.currentExJson,
      rules: session.type?.rules,
      taskID: session.taskID,
      visit,
      stars: session.store.studentEvaluation,
      isForTeacher: session.isForTeacher,
      isLearner: session.isLearner,
      isExam: session.isExam,
      isCourse: pagefrom === 'course',
    })
    const target = made?.verb === 'attemptAssignment' ? assignmentID : null
    return made && { ...made, uid: visit.logUid, target, session_uid: session.sessionUid }
  }

  /** Resolves when the server has the visit's record, or when it is clear that it waits on this device. */
  function doLog(): Promise<void> {
    const made = record()
    if (!made) return arrival
    session.visit.isLogged = true
    if (session.isLearner && !isBegun && isMissing(session.visit)) {
      missed.push(made)
      return arrival
    }
    begin(send)
    return (arrival = send(made))
  }

  function begin(sendMissed: (made: Activity) => unknown): void {
    isBegun = true
    for (const made of missed.splice(0)) void sendMissed(made)
  }

  async function send(made: Activity): Promise<void> {
    const whereabouts = await sendOrKeep(ownLog(made), session.isExam)
    if (whereabouts === 'on the server' || isTold) return
    isTold = true
    notify(WAITS[whereabouts])
  }

  /** Nothing more can be tried. An exam is not opened again, so there every try is the last. */
  function isDone(): boolean {
    const { visit, isExam } = session
    return isFinished(visit) || (isExam && visit.kept.length > 0)
  }

  /** Of a lesson that is shown to a class, the time counts. An author's own trial is no lesson yet. */
  const isShown = () => !session.isLearner && Boolean(session.currentExJson.assetId)

  /** What an exam could not show is not offered again either. */
  const isMissed = () => session.isExam && isBegun && session.visit.state !== 'ready'

  const isOver = () => isDone() || isShown() || isMissed()

  /** For whoever leaves in the middle. */
  const logWhatIsDone = () => (isOver() ? doLog() : undefined)

  /** The same when the browser's tab is closed or loaded anew. */
  function logAtOnce() {
    const made = isOver() ? record() : undefined
    if (!made) return
    session.visit.isLogged = true
    const sendNow = (each: Activity) => sendFromClosingPage(ownLog(each))
    begin(sendNow)
    sendNow(made)
  }

  /** More tries, or the learner's own stars, can still complete the record. */
  function isOpen(): boolean {
    const { visit, type } = session
    return !isFinished(visit) || Boolean(visit.isForPeople && type?.rules.isRatedByLearner)
  }

  async function logWhatIsTold(): Promise<void> {
    const { visit } = session
    await afterPaint()
    if (visit !== session.visit || !isDone()) return
    if (!isOpen()) return void doLog()
    const made = record()
    if (!made) return
    begin(send)
    await hold(ownLog(made), session.isExam)
  }

  if (session.isLearner) {
    watch(
      () => [session.visit.kept, isFinished(session.visit), session.store.studentEvaluation],
      () => void logWhatIsTold(),
    )
  }

  return { doLog, logWhatIsDone, logAtOnce }
}
