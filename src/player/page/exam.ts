import { hoursMinutesSecondsText } from '@records/durations'
import { onScopeDispose, reactive, ref, watch } from 'vue'
import { NOT_ACCEPTED, refusedRecord } from '@/api/outbox'
import { onBusEvent } from '@/mixins/EventBus'
import { silence } from '@/mixins/playing'
import { reasonOf } from '@/mixins/screen/notices'
import { elapsedTime } from '@/store/stopwatch'
import { storage } from '@/store/storage'
import type { ExerciseSession } from '../session/exercise-session'
import type { PlayerParameters } from '../session/player-options'

type ExamEnd =
  'Your time is up!' | 'Thank you for attempting' | 'Thank you! Your Exam is completed.' | typeof NOT_ACCEPTED

/** Hours, minutes and seconds, each with two digits. */
export const clockDigits = (milliseconds: number): string[] =>
  hoursMinutesSecondsText(Math.max(0, milliseconds)).split(':')

/** An exam's time and its end: by the clock, by the learner, or because all is done. */
export function useExam(
  { isExam, examTime = 0 }: PlayerParameters,
  session: Pick<ExerciseSession, 'leave' | 'submitting' | 'sessionUid'>,
) {
  const length = examTime * 1000
  const remaining = ref(length)
  const isStopAsked = ref(false)
  /** How the exam ended; empty while it runs. */
  const examMessage = ref<ExamEnd>()
  /** Why the school takes no answers of this sitting. */
  const refusal = ref<string>()
  let timer: ReturnType<typeof setInterval> | undefined

  const stopClock = () => clearInterval(timer)

  function endExam(message: ExamEnd) {
    stopClock()
    silence()
    isStopAsked.value = false
    examMessage.value = refusal.value ? NOT_ACCEPTED : message
    // What was submitted in time counts, however long its recordings travel: nobody waits for them before "done".
    void Promise.resolve(session.submitting).finally(() => session.leave('end'))
  }

  /** Whoever has sat the exam elsewhere would only learn the right answers here. */
  function endRefused(refused: typeof refusedRecord.value) {
    if (refused?.sitting !== session.sessionUid) return
    refused.isTold = true
    refusal.value = reasonOf(refused.error)
    endExam(NOT_ACCEPTED)
  }

  /** What the summary takes for the time spent: only the clock's end says more than the records. */
  async function closeExam(): Promise<number | undefined> {
    await session.leave('end')
    storage.remove('eexam')
    return examMessage.value === 'Your time is up!' ? length : undefined
  }

  if (isExam) {
    storage.set('eexam', 'true')
    const end = elapsedTime() + length
    timer = setInterval(() => {
      remaining.value = end - elapsedTime()
      if (remaining.value <= 0) endExam('Your time is up!')
    }, 1000)
    watch(refusedRecord, endRefused, { flush: 'sync' })
    onScopeDispose(() => {
      stopClock()
      storage.remove('eexam')
    })
  }
  onBusEvent('confirmationExamClose', () => (isStopAsked.value = !examMessage.value))

  return reactive({ remaining, isStopAsked, examMessage, refusal, stopClock, endExam, closeExam })
}
