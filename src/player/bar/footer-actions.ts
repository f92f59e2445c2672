import { computed, ref, shallowRef } from 'vue'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { silence } from '@/mixins/playing'
import { afterPaint } from '@/mixins/screen/after-paint'
import { ask } from '@/mixins/screen/questions'
import { answerOf } from '../session/answer-of'
import type { ExerciseSession } from '../session/exercise-session'
import type { Visit } from '../session/visit'
import { judgeSubmit } from './judge-submit'
import { missingRating, SKIP_QUESTIONS, type SkipQuestion } from './missing-rating'

type Move = 'getprev-from-footer' | 'getnext-from-footer' | 'finishtest-from-footer'

/** What the bar does before the page hears of a press: it reminds, asks for stars and sees to what is under way. */
export function useFooterActions(session: ExerciseSession) {
  /** Whose work is not done yet. `recordings` are those that are being sent for Submit. */
  const busy = shallowRef<{ visit: Visit; with: 'submit' | 'recordings' | Move }>()
  /** Go To may have led elsewhere meanwhile. */
  const pressed = computed(() => (busy.value?.visit === session.visit ? busy.value.with : undefined))
  /** What a learner is told who submits too early. */
  const reminder = ref<{ mainMessage: string; title?: string; percent?: number }>()

  /** Shows the press before its work begins. */
  async function press(button: 'submit' | Move, work: (visit: Visit) => Promise<unknown>): Promise<void> {
    const { visit } = session
    busy.value = { visit, with: button }
    try {
      await afterPaint()
      if (visit === session.visit) await work(visit)
    } finally {
      if (busy.value.visit === visit) busy.value = undefined
    }
  }

  function makeAttempt() {
    if (!pressed.value) session.submitting = press('submit', submitWhatIsSaid)
  }

  async function submitWhatIsSaid(visit: Visit) {
    const { type, recorders } = session
    if (recorders.handIns.size) {
      busy.value = { visit, with: 'recordings' }
      if (!(await recorders.handIn())) return
    }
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
    if (pressed.value) return
    const question = nextQuestion(agreed)
    if (question) {
      const isAgreed = await ask({ title: question, text: SKIP_QUESTIONS[question] })
      if (isAgreed) await leave(move, [...agreed, question])
      return
    }
    silence()
    await press(move, async () => {
      const road = move === 'finishtest-from-footer' ? 'end' : 'onwards'
      if (await session.leave(road)) session.bus.emit(move)
    })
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

  return { pressed, reminder, makeAttempt, leave, refresh }
}
