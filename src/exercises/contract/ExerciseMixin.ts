import type { Media } from '@records/content/asset-content'
import { computed, ref, shallowRef, watch, type ShallowRef } from 'vue'
import { provideMediaPanels } from '@/components/media/media-panels'
import { rowsOf, type ExerciseProps, type ExerciseRules, type Verdict } from './contract'
import { useExerciseHost } from './exercise-host'
import '../widgets/exercise.css'
import { shuffled } from '../widgets/shuffled'

/**
 * The whole protocol between an exercise and the page: set-up, check, reset, lock and key. An exercise shows `rows`
 * in their order, hands a changed answer to `give`, and paints what `mark` says. `onStart` runs before every try.
 */
export function useExercise<Answer>(props: ExerciseProps, rules: ExerciseRules<Answer>, onStart?: () => void) {
  const { store, bus } = useExerciseHost()
  /** Without a place in the list (a slide of a group) nothing is kept and no event is for us. */
  const index = props.currentExnum

  const answer: ShallowRef<Answer> = shallowRef(rules.blank(props.jsonEx))
  const locked = ref(false)
  const keyShown = ref(false)
  /** Nothing is left to change: the answer is right, or sent to people, or the key is shown. */
  const settled = ref(false)
  /** The last check: the answer as it was, and one verdict for every scored entry. */
  const checked = shallowRef<{ answer: Answer; verdicts: boolean[] }>()
  /** The authored positions of the rows, in the order on screen. */
  const rows = ref<number[]>([])
  const panels = provideMediaPanels()

  function start() {
    const kept = props.jsonEx.content.epage.options.user_answer as Answer & { length?: number }
    answer.value = rules.goesOn && kept?.length ? kept : (rules.opening ?? rules.blank)(props.jsonEx)
    checked.value = undefined
    keyShown.value = false
    settled.value = false
    locked.value = false
    const content = props.jsonEx.content.epage.options.content
    rows.value = Array.isArray(content) ? content.map((_row, position) => position) : []
    panels.start(rowsOf<{ media?: Media }>(props.jsonEx)[0]?.media)
    onStart?.()
    if (index === undefined) return
    if (rules.opening) store.setUserAnswer(index, answer.value)
    else if (!rules.goesOn) store.setUserAnswer(index, [])
    if (!rules.goesOn) store.setExeAttempt(index, false)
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

  function settle() {
    settled.value = true
    lock(true)
  }

  /** Answers whether anything is wrong. */
  function check(asked: number): boolean {
    const isForPeople = rules.isEvaluatedByPeople?.(props.jsonEx)
    const verdicts = (!isForPeople && rules.verdicts?.(props.jsonEx, answer.value)) || []
    const allRight = verdicts.every(Boolean)
    checked.value = { answer: answer.value, verdicts }
    if (allRight) settle()
    if (allRight && verdicts.length) store.setCorrectAttempt(asked, true)
    return !allRight
  }

  /** The mark of a scored entry: the key's, or that of the last check for as long as what was `read` is unchanged. */
  function mark(entry: number, read: (answer: Answer) => unknown): Verdict | undefined {
    if (keyShown.value) return 'right'
    const verdict = checked.value?.verdicts[entry]
    if (!checked.value || verdict === undefined || read(checked.value.answer) !== read(answer.value)) return undefined
    return verdict ? 'right' : 'wrong'
  }

  function showKey() {
    keyShown.value = true
    settle()
    if (index !== undefined) store.setShowAnswer(index, true)
  }

  function reset() {
    const last = answer.value
    if (index !== undefined) store.setUserAnswer(index, [])
    start()
    if (rules.isMended) give(last)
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
    { immediate: true },
  )

  if (index !== undefined) {
    bus.on(rules.checkEvent ?? 'check-answer-attempt', (asked, again, attemptResult) => {
      if (asked === index && !again) attemptResult(check(asked))
    })
    bus.on(rules.resetEvent ?? 'reset-all-options', reset)
    bus.on('disable-inputs', () => lock(true))
    bus.on('enable-inputs', () => lock(settled.value))
  }

  /** What the inputs show: the learner's answer, or the key once it is shown. */
  const shown = computed<Answer>(() => (keyShown.value && rules.solution ? rules.solution(props.jsonEx) : answer.value))

  return { answer, shown, give, locked, keyShown, checked, mark, rows }
}
