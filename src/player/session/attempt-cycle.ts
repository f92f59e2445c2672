import { reactive, ref } from 'vue'
import { elapsedTime } from '@/store/stopwatch'
import { answerOf } from './answer-of'
import type { ExerciseSession } from './exercise-session'
import { hasTriesLeft, isFinished } from './visit'

export type Verdict = 'Correct answer!' | 'Incorrect!' | 'Incorrect! Try again!'

/** From Submit to the next try or the way on: counts attempts, asks the exercise for its verdict and tells it. */
export function useAttemptCycle(session: ExerciseSession) {
  const { bus } = session
  /** The verdict that is being told. */
  const verdict = ref<Verdict>()

  /** Where no exercise answers, no attempt was made. */
  function makeAttempt() {
    bus.emit(session.type?.rules.checkEvent ?? 'check-answer-attempt', session.exCounter, false, takeVerdict)
  }

  /** Every attempt that counts is kept for the record. */
  function countAttempt() {
    const { visit, type, currentExJson, store, exCounter } = session
    const answer = type && answerOf(currentExJson, type.rules)
    const attempt = { number: ++visit.currentattemptnum, answer, duration: elapsedTime() - visit.startTime }
    visit.kept = [...visit.kept, attempt]
    store.setExeAttempt(exCounter, false)
  }

  function takeVerdict(anyWrong: boolean) {
    countAttempt()
    const { visit } = session
    if (visit.isForPeople) {
      bus.emit('verification-bus')
      visit.result = 'done'
      return
    }
    session.pause = 'verdict'
    if (anyWrong) {
      bus.emit('disable-inputs', session.exCounter)
      verdict.value = hasTriesLeft(visit) ? 'Incorrect! Try again!' : 'Incorrect!'
      visit.result = 'wrong'
    } else {
      verdict.value = 'Correct answer!'
      visit.result = 'right'
    }
  }

  function closeVerdict() {
    const told = verdict.value
    verdict.value = undefined
    session.pause = undefined
    if (told === 'Correct answer!') session.visit.result = 'done'
    if (told !== 'Incorrect! Try again!') return
    if (session.visit.options.showresetfunctionality) resetAsset()
    bus.emit('enable-inputs', session.exCounter)
  }

  /** Clears the answer for the next try, whose time starts now. */
  function resetAsset() {
    try {
      bus.emit(session.type?.rules.resetEvent ?? 'reset-all-options', session.exCounter)
    } catch (error) {
      session.fail(error)
    }
    session.visit.startTime = elapsedTime()
  }

  /** All that was submitted in a game is one attempt. Outside of an exam, nothing counts before its end. */
  function takeGame(isOver: boolean) {
    const { visit } = session
    if (isFinished(visit) || !(isOver || session.isExam)) return
    Object.assign(visit, { kept: [], currentattemptnum: 0 })
    countAttempt()
    if (isOver) visit.result = 'done'
  }

  bus.on('attempt-from-footer', makeAttempt)
  bus.on('game-goes-on', () => takeGame(false))
  bus.on('showfinishornext', () => takeGame(true))
  bus.on('showanswer-from-footer', () => (session.visit.accessshowans = true))

  return reactive({ verdict, closeVerdict })
}
