import type { AssetContent } from '@records/asset-content'
import { uid } from 'quasar'
import { computed, reactive, ref } from 'vue'
import { exerciseTypeOf } from '@/exercises/exercise-types'
import { EventBus, onBusEvent } from '@/mixins/EventBus'
import { useCourses } from '@/store/courses'
import { useExercises } from '@/store/exercises'
import { exerciseList, idsOf, parentOf } from './exercise-list'
import { playerOptions, type PlayerParameters } from './player-options'
import { enter, optionsFor } from './visit'

/** Milliseconds. */
const MOVE_TAKES = 350

export type ExerciseSession = ReturnType<typeof useExerciseSession>

/** The exercises in play, the one on screen, and the moves between them. */
export function useExerciseSession(parameters: PlayerParameters) {
  const { ExList, pagefrom, wheretostart, lastPerformAssetID = -1, sessionuidval } = parameters
  const store = useExercises()
  const isReview = pagefrom === 'Report'
  const isResumed = wheretostart === 'resume'
  const playedAs = playerOptions(parameters, useCourses().defaults)
  const role = localStorage.getItem('user_role')?.toLowerCase() ?? ''

  const exercises = reactive(exerciseList(ExList, isReview))
  store.clearExersiceData()
  store.setExerciseJson(exercises)
  store.setEvaluationExeOrNot(parameters.evaluationExe ?? [])

  const exCounter = ref(isResumed ? Math.min(lastPerformAssetID + 1, exercises.length - 1) : 0)
  const currentExJson = computed(() => exercises[exCounter.value] as AssetContent)
  const visit = ref(enter(currentExJson.value, playedAs, isReview))
  /** Why the bar does not answer now: a quick finger's second press would count for the wrong thing. */
  const pause = ref<'move' | 'verdict' | 'finish'>()

  /** Leaves the exercise on screen for another; what was not written down is gone. */
  function gotoAsset(index: number) {
    const exercise = exercises[index]
    if (!exercise || index === exCounter.value) return
    EventBus.emit('stop-all-audio')
    store.setStudentEvaluation([])
    exCounter.value = index
    visit.value = enter(exercise, playedAs, isReview)
    pause.value = 'move'
    setTimeout(() => (pause.value = undefined), MOVE_TAKES)
  }

  /** Keeps the answer as it stands, for the record of the attempt that begins. */
  function keepAnswer() {
    const { currentattemptnum, startTime, kept } = visit.value
    const answer = currentExJson.value.content.epage.options.user_answer
    kept.push({ number: currentattemptnum + 1, answer, duration: Date.now() - startTime })
  }

  onBusEvent('getnext-from-footer', () => gotoAsset(exCounter.value + 1))
  onBusEvent('getprev-from-footer', () => gotoAsset(exCounter.value - 1))
  onBusEvent('gettoasset-from-footer', (number) => gotoAsset(number - 1))

  return reactive({
    pagefrom,
    assignmentID: parameters.assignmentID ?? '',
    /** All records of one sitting carry it; a resumed one goes on with its own. */
    sessionUid: (isResumed && sessionuidval) || uid(),
    isLearner: role === 'learner',
    isTrainer: ['trainer', 'hode', 'incharge'].includes(role),

    exercises,
    exCounter,
    currentExJson,
    isFirst: computed(() => exCounter.value === 0),
    isLast: computed(() => exCounter.value === exercises.length - 1),
    /** Undefined for an asset that cannot be played; it is shown with a way on. */
    type: computed(() => exerciseTypeOf(currentExJson.value.content.info)),
    options: computed(() => optionsFor(currentExJson.value, playedAs)),
    taskID: computed(() => idsOf(ExList[exCounter.value]?.asset_uid ?? '').taskID),
    parent: computed(() => parentOf(currentExJson.value, exercises)),

    visit,
    pause,
    keepAnswer,
  })
}
