import type { Media } from '@records/asset-content'
import { computed, ref, shallowRef, watch } from 'vue'
import { provideMediaPanels } from '@/components/media/media-panels'
import { EventBus, onBusEvent } from '@/mixins/EventBus'
import { useExercises } from '@/store/exercises'
import { rowsOf, type ExerciseProps, type ExerciseRules } from './contract'
import { shuffled } from './shuffled'

/**
 * The whole protocol between an exercise and the page: set-up, check, reset, lock and key. An exercise shows `rows`
 * in their order, hands a changed answer to `give`, and paints `verdicts`. `onStart` runs before every try.
 */
export function useExercise<Answer>(props: ExerciseProps, rules: ExerciseRules<Answer>, onStart?: () => void) {
  const store = useExercises()
  /** Without a place in the list (a preview, a second look at a text) nothing is kept and no event is for us. */
  const index = props.currentExnum

  const answer = shallowRef(rules.blank(props.jsonEx))
  const locked = ref(false)
  const keyShown = ref(false)
  /** The verdicts of the last check, one for every scored entry; empty before it. */
  const verdicts = shallowRef<boolean[]>([])
  /** The authored positions of the rows, in the order on screen. */
  const rows = ref<number[]>([])
  const panels = provideMediaPanels()

  function start() {
    const kept = props.jsonEx.content.epage.options.user_answer as Answer & { length?: number }
    answer.value = rules.goesOn && kept?.length ? kept : rules.blank(props.jsonEx)
    verdicts.value = []
    keyShown.value = false
    locked.value = false
    const content = props.jsonEx.content.epage.options.content
    rows.value = Array.isArray(content) ? content.map((_row, position) => position) : []
    panels.start(rowsOf<{ media?: Media }>(props.jsonEx)[0]?.media)
    onStart?.()
    if (index === undefined) return
    store.setCurrentQueJson(props.jsonEx)
    if (!rules.goesOn) store.setUserAnswer(index, [])
  }

  function give(newAnswer: Answer) {
    answer.value = newAnswer
    if (index === undefined) return
    store.setUserAnswer(index, newAnswer)
    store.setExeAttempt(index, true)
  }

  function lock(on: boolean) {
    locked.value = on
    if (index !== undefined) store.setDisableOptions(index, on)
  }

  function check() {
    verdicts.value = rules.verdicts?.(props.jsonEx, answer.value) ?? []
    const allRight = verdicts.value.every(Boolean)
    // What is sent to a teacher is sent: a later change would reach nobody.
    if (rules.isEvaluatedByPeople?.(props.jsonEx)) lock(true)
    else if (rules.verdicts && allRight && index !== undefined) {
      store.setCorrectAttempt(index, true)
      lock(true)
    }
    EventBus.emit('attempt-result', !allRight)
  }

  function showKey() {
    verdicts.value = []
    keyShown.value = true
    lock(true)
    if (index === undefined) return
    store.setShowAnswer(index, true)
    EventBus.emit('show-next-but')
    EventBus.emit('hide-show-answer-but')
  }

  function reset() {
    if (index !== undefined) store.setUserAnswer(index, [])
    start()
    if (props.shufflefunctionality === true) rows.value = shuffled(rows.value)
    if (index === undefined) return
    store.setShowAnswer(index, false)
    store.setDisableOptions(index, false)
    store.setExeAttempt(index, false)
    store.setCorrectAttempt(index, false)
  }

  watch(() => props.jsonEx, start, { immediate: true })
  watch(
    () => props.showanswer,
    (wanted) => wanted && showKey(),
    { immediate: props.pagefrom === 'Report' },
  )

  if (index !== undefined) {
    onBusEvent(rules.checkEvent ?? 'check-answer-attempt', (asked, again) => asked === index && !again && check())
    onBusEvent(rules.resetEvent ?? 'reset-all-options', reset)
    onBusEvent('disable-inputs', () => lock(true))
    onBusEvent('enable-inputs', () => lock(false))
  }

  /** What the inputs show: the learner's answer, or the key once it is shown. */
  const shown = computed(() => (keyShown.value && rules.solution ? rules.solution(props.jsonEx) : answer.value))

  return { answer, shown, give, locked, keyShown, verdicts, rows }
}
