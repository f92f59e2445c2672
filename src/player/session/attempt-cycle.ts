import { reactive, ref } from 'vue'
import { EventBus, onBusEvent } from '@/mixins/EventBus'
import type { ExerciseSession } from './exercise-session'
import { afterWrongAnswer, done, hasTriesLeft } from './visit'

export type Verdict = 'Correct answer!' | 'Incorrect!' | 'Incorrect! Try again!'

/** From Submit to the next try or the way on: counts attempts, asks the exercise for its verdict and tells it. */
export function useAttemptCycle(session: ExerciseSession) {
  /** The verdict that is being told. */
  const verdict = ref<Verdict>()

  function makeAttempt() {
    session.visit.currentattemptnum++
    // The reply comes while the question is still being asked.
    session.pause = 'verdict'
    EventBus.emit(session.type?.rules.checkEvent ?? 'check-answer-attempt', session.exCounter, false)
  }

  function takeVerdict(anyWrong: boolean) {
    if (session.pause !== 'verdict' || verdict.value) return
    if (session.type?.rules.isEvaluatedByPeople?.(session.currentExJson)) {
      session.pause = undefined
      EventBus.emit('verification-bus')
      goOn()
    } else if (anyWrong) {
      EventBus.emit('disable-inputs', session.exCounter)
      verdict.value = hasTriesLeft(session.visit, session.options) ? 'Incorrect! Try again!' : 'Incorrect!'
      session.visit = afterWrongAnswer(session.visit, session.options, session.isLast)
    } else {
      verdict.value = 'Correct answer!'
    }
  }

  function closeVerdict() {
    const told = verdict.value
    verdict.value = undefined
    session.pause = undefined
    if (told === 'Correct answer!') goOn()
    if (told !== 'Incorrect! Try again!') return
    if (session.options.showresetfunctionality) resetAsset()
    EventBus.emit('enable-inputs', session.exCounter)
  }

  function goOn() {
    session.visit = done(session.visit, session.isLast)
  }

  /** Clears the answer for the next try, whose time starts now. */
  function resetAsset() {
    EventBus.emit(session.type?.rules.resetEvent ?? 'reset-all-options', session.exCounter)
    session.visit.startTime = Date.now()
  }

  function finishGame() {
    session.keepAnswer()
    session.visit.currentattemptnum++
    goOn()
  }

  onBusEvent('attempt-from-footer', makeAttempt)
  onBusEvent('attempt-result', takeVerdict)
  onBusEvent('showfinishornext', finishGame)
  onBusEvent('showanswer-from-footer', () => (session.visit.accessshowans = true))
  onBusEvent('show-next-but', () => (session.visit.nextbutton = true))
  onBusEvent('hide-show-answer-but', () => (session.visit.show_ans_but = false))

  return reactive({ verdict, closeVerdict })
}
