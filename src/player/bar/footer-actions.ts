import { ref } from 'vue'
import { rowsOf } from '@/exercises/contract/contract'
import { recordingsSent } from '@/mixins/AnswerRecorder'
import { EventBus } from '@/mixins/EventBus'
import { useExercises } from '@/store/exercises'
import type { ExerciseSession } from '../session/exercise-session'
import { judgeSubmit } from './judge-submit'
import { missingRating, type SkipQuestion } from './missing-rating'

type Move = 'getprev-from-footer' | 'getnext-from-footer' | 'finishtest-from-footer'

/** What the bar does before the page hears of a press: it keeps answers, asks for stars and has the record written. */
export function useFooterActions(session: ExerciseSession, doLog: () => Promise<void>) {
  const store = useExercises()
  const isBusy = ref(false)
  /** "Please Attempt!" is shown. */
  const isReminding = ref(false)
  /** The question that a learner who leaves without stars has to answer first. */
  const skipping = ref<{ question: SkipQuestion; goOn: () => void }>()

  async function whileBusy(work: Promise<unknown>) {
    isBusy.value = true
    await work
    isBusy.value = false
  }

  async function makeAttempt() {
    const rules = session.type?.rules
    if (!rules) return
    await whileBusy(recordingsSent())
    const judgement = judgeSubmit(session.currentExJson, rules)
    if (judgement === 'answered') session.keepAnswer()
    else if (session.options.showattemptpopup) {
      isReminding.value = judgement === 'remind'
      return
    }
    EventBus.emit('attempt-from-footer')
  }

  async function leave(move: Move, agreed: SkipQuestion[] = []) {
    const question = nextQuestion(agreed)
    if (question) {
      const goOn = () => {
        skipping.value = undefined
        void leave(move, [...agreed, question])
      }
      skipping.value = { question, goOn }
      return
    }
    const written = doLog()
    // The summary reads the records; the next exercise need not wait for them.
    if (move === 'finishtest-from-footer') await whileBusy(written)
    EventBus.emit(move)
    EventBus.emit('disable-audio-video')
  }

  /** Only learners rate themselves, and only what they have submitted. */
  function nextQuestion(agreed: SkipQuestion[]): SkipQuestion | undefined {
    const { isLearner, type, visit, currentExJson } = session
    const isToRate = type?.rules.isRatedByLearner && type.rules.isEvaluatedByPeople?.(currentExJson)
    if (!isLearner || !isToRate || !visit.kept.length || visit.isLogged) return undefined
    return missingRating(store.studentEvaluation, rowsOf(currentExJson).length, agreed)
  }

  return { isBusy, isReminding, skipping, makeAttempt, leave }
}
