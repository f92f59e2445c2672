import { Loading } from 'quasar'
import { onScopeDispose, watch } from 'vue'
import { useRouter } from 'vue-router'
import { sentSoFar } from '@/api/sent-so-far'
import { whileSending } from '@/api/uploads'
import { onBusEvent } from '@/mixins/EventBus'
import { notifyFailure } from '@/mixins/screen/notices'
import { useAttemptLog } from '../record/attempt-log'
import { answerOf } from './answer-of'
import type { ExercisesInPlay } from './exercises-in-play'
import { nextStep, type Visit } from './visit'

/**
 * Whoever goes `onwards` is through with the page, and so is whoever comes to the `end`, where the server's answer is
 * waited for: the summary reads the records. A learner who goes `away` leaves no record of a page that can still be tried.
 */
export type Road = 'onwards' | 'end' | 'away'

/**
 * Milliseconds. Nobody is held by a recording that does not arrive. A line that has died without a word is noticed within
 * this time, and the recording goes on over the next.
 */
const PATIENCE = 75_000

/** Shown over the page, unless it is a matter of a moment. */
const SENDING = {
  delay: 500,
  boxClass: 'paper',
  messageColor: 'dark',
  spinnerColor: 'primary',
}

/**
 * The one way off the exercise on screen, whatever leads there. What is under way comes to its end first, and then the
 * record is written, once. Answers false when another road has led to another exercise meanwhile.
 */
export function useWayOut(session: ExercisesInPlay) {
  const { doLog, logWhatIsDone, logAtOnce } = useAttemptLog(session)
  /** Its recordings were waited for long enough. */
  let givenUp: Visit | undefined

  async function leave(road: Road): Promise<boolean> {
    const { visit } = session
    await inTime(visit, settle(road, visit))
    if (visit !== session.visit) return false
    const arrival = road === 'away' ? logWhatIsDone() : doLog()
    if (road === 'end') await arrival
    return true
  }

  /** What is under way: a Submit, and recordings that count without one. */
  async function settle(road: Road, visit: Visit): Promise<void> {
    await session.submitting
    const isPassed = road !== 'away' && standsBesideSubmit()
    if (!isPassed && !session.type?.rules.keepsRecordings) return
    await session.recorders.handIn()
    if (isPassed && visit === session.visit) submitRecorded()
  }

  /** Next and Finish are offered though nothing is submitted yet. */
  function standsBesideSubmit(): boolean {
    const { isLearner, visit, type, cannotRecord } = session
    const isFree = cannotRecord || type?.rules.offers?.includes('next')
    return Boolean(isLearner && visit.isForPeople && nextStep(visit) === 'Submit' && isFree)
  }

  /** What was recorded and has no attempt yet, as Submit would. */
  function submitRecorded(): void {
    const { currentExJson: exercise, type, cannotRecord } = session
    if (!type || !exercise.content.epage.options.exeattempt) return
    if (cannotRecord || type.rules.isAnswered(exercise, answerOf(exercise, type.rules))) {
      session.bus.emit('attempt-from-footer')
    }
  }

  async function inTime(visit: Visit, work: Promise<void>): Promise<void> {
    session.recorders.isLeft = true
    const message = () => (sentSoFar.value ? `Your recording: ${sentSoFar.value}` : 'Your recording is being sent …')
    const update = Loading.show({ ...SENDING, message: message() })
    const stop = watch(message, (now) => update({ message: now }))
    try {
      await whileSending(visit === givenUp ? 0 : PATIENCE, work)
    } catch (error) {
      if (visit !== givenUp) notifyFailure(error, 'Your recording could not be sent in time.')
      givenUp = visit
    }
    stop()
    Loading.hide()
    session.recorders.isLeft = false
  }

  if (!session.isPreview) {
    // After the application's own guard, which asks whoever leaves an exam.
    onScopeDispose(useRouter().beforeEach(async () => void (await leave('away'))))
    onBusEvent('before-sign-out', () => leave('away'))
    // The browser's tab is closed, or loaded anew: there is no time to wait for anything.
    window.addEventListener('pagehide', logAtOnce)
    onScopeDispose(() => window.removeEventListener('pagehide', logAtOnce))
  }

  return leave
}
