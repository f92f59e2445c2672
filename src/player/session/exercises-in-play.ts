import type { AssetContent } from '@records/content/asset-content'
import { uid } from 'quasar'
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { isForGood } from '@/api/refusals'
import { socket } from '@/api/server-client'
import { within } from '@/api/within'
import { fetchCode, hasCome } from '@/components/screen/late'
import { provideExerciseHost } from '@/exercises/contract/exercise-host'
import { createExerciseStore } from '@/exercises/contract/exercise-store'
import { silence } from '@/mixins/playing'
import { provideAnswerRecorders } from '@/mixins/recording/AnswerRecorder'
import { useCourses } from '@/store/courses'
import { hasRole } from '@/store/who'
import { exerciseList, idsOf, parentOf } from './exercise-list'
import { playerOptions, type PlayerParameters } from './player-options'
import { typeOf } from './type-of'
import { enter } from './visit'

/** Milliseconds. */
const MOVE_TAKES = 350
const PREPARING_TAKES_AT_MOST = 15_000

export type ExercisesInPlay = ReturnType<typeof useExercisesInPlay>

/** The exercises in play at one place, the one on screen, and the moves between them. */
export function useExercisesInPlay(parameters: PlayerParameters, { isPreview = false, isAuthor = false } = {}) {
  const { ExList, pagefrom, wheretostart, toDo = [], sessionuidval, assignmentID = '' } = parameters
  const isReview = pagefrom === 'Report'
  const isResumed = wheretostart === 'resume'
  const playedAs = {
    ...playerOptions(parameters, useCourses().defaults),
    ...(isPreview && { showgotofunctionality: false }),
  }
  const isLearner = hasRole('learner') && !isPreview && !isReview && !isAuthor
  const sitting = { assignmentID, isPreview, isReview, isLearner }

  const store = createExerciseStore(exerciseList(ExList, isReview), parameters.evaluationExe)
  const { bus, barRoom, slide } = provideExerciseHost(store, sitting)
  const exercises = store.exerciseJson

  const asked = toDo.filter((place) => exercises[place])
  /** The places to which Next and Prev lead. Where nothing is left to do, all is done again. */
  const route = asked.length ? asked : [...exercises.keys()]
  const exCounter = ref(route[0] ?? 0)
  const position = computed(() => route.indexOf(exCounter.value))
  const currentExJson = computed(() => exercises[exCounter.value] as AssetContent)
  const type = computed(() => typeOf(currentExJson.value, isPreview))
  const newVisit = () => enter(currentExJson.value, type.value?.rules, playedAs, isReview)
  const visit = ref(newVisit())
  /** Why the bar does not answer now: a quick finger's second press would count for the wrong thing. */
  const pause = ref<'move' | 'verdict' | 'finish'>()
  const submitting = shallowRef<Promise<void>>()
  const recorders = provideAnswerRecorders()
  const isFetchedAhead = exercises.map(({ fetched }) => Boolean(parameters.isExam) && fetched !== undefined)
  /** Grows whenever the exercise on screen is to be built anew. */
  const showing = ref(0)

  /** Builds the exercise, after it has fetched what it needs. Attempts that were made stay counted. */
  async function show() {
    const [exercise, shown, played] = [currentExJson.value, visit.value, type.value]
    const { component, rules } = played ?? {}
    // A Refresh needs nothing new: whoever goes on meanwhile has seen the exercise.
    const hasAll = shown.state === 'ready' || isFetchedAhead[exCounter.value]
    const prepare = hasAll ? undefined : rules?.prepare
    const isWaiting = prepare || (component && !hasCome(component))
    showing.value++
    shown.state = isWaiting ? 'preparing' : 'ready'
    if (!isWaiting) return
    try {
      const work = Promise.all([prepare?.(exercise, sitting), component && fetchCode([component])])
      const [fetched] = await within(PREPARING_TAKES_AT_MOST, work)
      if (shown !== visit.value) return
      if (prepare) exercise.fetched = fetched
      shown.state = 'ready'
    } catch (error) {
      if (shown !== visit.value) return
      if (isForGood(error)) return fail(error)
      console.error('An exercise did not get what it needs', error)
      shown.state = 'unprepared'
    }
  }

  /** The line is back. */
  function showAgain() {
    if (visit.value.state === 'unprepared') void show()
  }

  /** Rules or component have thrown: the exercise leaves the screen, and the bar offers the way on. */
  function fail(error: unknown) {
    console.error('An exercise cannot be played', error)
    visit.value.state = 'broken'
  }

  /** Shows another exercise. */
  function gotoAsset(index = -1) {
    if (!exercises[index] || index === exCounter.value) return
    silence()
    submitting.value = undefined
    store.setStudentEvaluation([])
    exCounter.value = index
    visit.value = newVisit()
    if (visit.value.state !== 'broken') void show()
    pause.value = 'move'
    setTimeout(() => pause.value === 'move' && (pause.value = undefined), MOVE_TAKES)
  }

  bus.on('getnext-from-footer', () => gotoAsset(route[position.value + 1]))
  bus.on('getprev-from-footer', () => gotoAsset(route[position.value - 1]))
  if (visit.value.state !== 'broken') void show()
  socket.on('connect', showAgain)
  onScopeDispose(() => {
    socket.off('connect', showAgain)
    silence()
  })

  return reactive({
    ...sitting,
    pagefrom,
    isExam: Boolean(parameters.isExam),
    userAnswer: parameters.userAnswer,
    /** All records of one sitting carry it; a resumed one goes on with its own. */
    sessionUid: (isResumed && sessionuidval) || uid(),
    /** Teachers look through exercises freely, and so does everybody in a preview. */
    movesFreely: isPreview || hasRole('trainer', 'incharge'),

    store,
    bus,
    offerBarRoom: (room: HTMLElement | null) => (barRoom.value = room),
    slide,
    recorders,
    /** Without a microphone, the exercise on screen cannot be answered. */
    cannotRecord: computed(() => Boolean(recorders.hasFailed && type.value?.rules.needsRecording)),

    exercises,
    exCounter,
    currentExJson,
    isFirst: computed(() => position.value <= 0),
    isLast: computed(() => position.value === route.length - 1),
    /** Undefined for an asset that cannot be played; it is shown with a way on. */
    type,
    layout: computed(() => type.value?.rules.layout ?? 'exercise'),
    taskID: computed(() => idsOf(ExList[exCounter.value]?.asset_uid ?? '').taskID),
    parent: computed(() => parentOf(currentExJson.value, exercises)),
    isForTeacher: computed(() => store.evaluationExeOrNot.includes(currentExJson.value.assetId ?? '')),

    visit,
    pause,
    /** From the press on Submit until the answer is counted, or refused. */
    submitting,
    showing,
    show,
    fail,
    gotoAsset,
  })
}
