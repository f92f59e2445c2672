import { ref } from 'vue'
import { silence } from '@/components/media/playing'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { afterPaint } from '@/mixins/screen/after-paint'
import { ask } from '@/mixins/screen/questions'
import { answerOf } from '../session/answer-of'
import type { ExerciseSession } from '../session/exercise-session'
import { judgeSubmit } from './judge-submit'
import { missingRating, SKIP_QUESTIONS, type SkipQuestion } from './missing-rating'

type Move = 'getprev-from-footer' | 'getnext-from-footer' | 'finishtest-from-footer'

/** What the bar does before the page hears of a press: it reminds, asks for stars and has the record written. */
export function useFooterActions(session: ExerciseSession, doLog?: () => Promise<void>) {
  const isBusy = ref(false)
  /** The button that is shown as pressed, until the work that it asks for begins. */
  const pressed = ref<'submit' | Move>()
  /** What a learner is told who submits too early. */
  const reminder = ref<{ mainMessage: string; title?: string; percent?: number }>()

  async function whileBusy<Result>(work?: Promise<Result>) {
    isBusy.value = true
    try {
      return await work
    } finally {
      isBusy.value = false
    }
  }

  /** Answers whether the press still counts: it is no second one, and Go To has not led elsewhere. */
  async function showPress(button: 'submit' | Move) {
    if (pressed.value) return false
    const { visit } = session
    pressed.value = button
    await afterPaint()
    pressed.value = undefined
    return visit === session.visit
  }

  const recordingsSent = async () => (await Promise.all([...session.handIns].map((handIn) => handIn()))).every(Boolean)

  async function makeAttempt() {
    if (!(await showPress('submit'))) return
    const { visit, type } = session
    if (session.handIns.size && !(await whileBusy(recordingsSent()))) return
    // Go To may have led elsewhere meanwhile.
    if (!type || visit !== session.visit) return
    try {
      submit(type.rules)
    } catch (error) {
      session.fail(error)
    }
  }

  function submit(rules: ExerciseRules) {
    const { currentExJson: exercise, visit } = session
    const judgement = visit.options.showattemptpopup ? judgeSubmit(exercise, rules) : 'answered'
    if (judgement === 'answered') session.bus.emit('attempt-from-footer')
    if (judgement !== 'remind') return
    reminder.value = rules.reminder?.(exercise, answerOf(exercise, rules)) ?? { mainMessage: 'Please Attempt!' }
  }

  async function leave(move: Move, agreed: SkipQuestion[] = []) {
    // No record is written while an answer is about to be checked.
    if (pressed.value) return
    const question = nextQuestion(agreed)
    if (question) {
      const isAgreed = await ask({ title: question, text: SKIP_QUESTIONS[question] })
      if (isAgreed) await leave(move, [...agreed, question])
      return
    }
    silence()
    const written = doLog?.()
    // The summary reads the records; the next exercise need not wait for them.
    if (move === 'finishtest-from-footer') await whileBusy(written)
    else if (!(await showPress(move))) return
    session.bus.emit(move)
  }

  /** Only learners rate themselves, and only what they have submitted. */
  function nextQuestion(agreed: SkipQuestion[]): SkipQuestion | undefined {
    const { isLearner, type, visit, currentExJson, store } = session
    const isToRate = type?.rules.isRatedByLearner && visit.isForPeople && visit.state === 'ready'
    if (!isLearner || !isToRate || !visit.kept.length || visit.isLogged) return undefined
    return missingRating(store.studentEvaluation, rowsOf(currentExJson).length, agreed)
  }

  function refresh() {
    silence()
    void session.show()
  }

  return { isBusy, pressed, reminder, makeAttempt, leave, refresh }
}
