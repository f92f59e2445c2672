/*
 * Mounts two previews of one small made-up exercise in a real Vue and Quasar app, presses their
 * buttons by label and reads the text on the page. Each test passes its own rules or component to
 * previews(), which registers them as page type YES, and then drives the result with press().
 * Server, microphone and the wait for painting are mocked, so what remains to wait for are
 * promises and renders.
 */
import { createPinia } from 'pinia'
import * as quasar from 'quasar'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, defineComponent, h, type Component } from 'vue'
import { Unusable } from '@/api/refusals'
import { late } from '@/components/screen/late'
import { nothingToSubmit, type ExerciseProps, type ExerciseRules } from '@/exercises/contract/contract'
import { useExercise } from '@/exercises/contract/ExerciseMixin'
import { pageTypes } from '@/ilt/page-types'
import { useAnswerRecorder } from '@/mixins/recording/AnswerRecorder'
import { exerciseItem } from '../../../tests/client/exercise-item'
import ExContentTask from './ExContentTask.vue'

vi.mock('@/api/server-client', () => ({
  client: { on() {} },
  socket: { on() {}, off() {} },
  app: { SITE_SERVER_URL: '' },
  mediaBaseUrl: () => '',
}))
vi.mock('@/mixins/recording/microphone', () => ({ startRecording: async () => ({ stop: async () => new Blob() }) }))
vi.mock('@/mixins/screen/after-paint', () => ({ afterPaint: async () => {} }))
// Node would be given the build that renders on a server.
vi.mock('quasar', () => vi.importActual('quasar/dist/quasar.client.js'))

/**
 * An answer equal to the blank one counts as not given, and only "yes" is right. Tests replace
 * single rules through previews().
 */
const saysYes: ExerciseRules<string> = {
  ...nothingToSubmit,
  blank: () => '',
  canSubmit: () => true,
  isAnswered: (_item, answer) => answer !== '',
  verdicts: (_item, answer) => [answer === 'yes'],
}
/**
 * JSON.parse returns any, so this one function fits the type of whichever rule is to fail.
 */
const throwing = () => JSON.parse('')

/** Two previews of an exercise with these rules, side by side. */
function previews(changes: Partial<ExerciseRules<string>> = {}, other?: Component) {
  const rules = { ...saysYes, ...changes }
  const component = defineComponent(
    (props: ExerciseProps) => {
      const { answer, give } = useExercise(props, rules)
      return () => h('button', { onClick: () => give('yes') }, `Say "${answer.value}"`)
    },
    { props: ['jsonEx', 'currentExnum'] },
  )
  // The list of page types is shared by the tests of this module, so each call puts its YES in
  // front of those that earlier tests added.
  pageTypes.unshift({ code: 'YES' as never, rules, component: other ?? component })
  const jsonTask = [{ content: exerciseItem('YES', [{}]) }]
  // Both previews get the very same task object, so anything kept on the asset itself would show
  // up in the other one.
  const app = createApp(() => [h(ExContentTask, { jsonTask }), h(ExContentTask, { jsonTask })])
  app.use(createPinia()).use(quasar.Quasar, { components: quasar as object, directives: quasar as object })
  const page = document.body.appendChild(document.createElement('div'))
  app.mount(page)
  unmount = app.unmount
  return [...page.children] as [Element, Element]
}

/**
 * Set by previews(), which each test calls exactly once. A second call in one test would leave its
 * first app mounted.
 */
let unmount: () => void
afterEach(() => unmount())

/**
 * A timer fires after the pending promise callbacks, so Vue has rendered by then. It needs the
 * real setTimeout.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))
async function press(preview: Element, ...labels: string[]) {
  for (const label of labels) {
    await settled()
    // Part of the label is enough: "Submit" also finds "Submit (1 of 3)", while the longer form
    // checks the count of tries as well.
    const button = [...preview.querySelectorAll('button')].find(({ textContent }) => textContent.includes(label))
    // A button that is missing fails here too, since undefined is not false.
    expect(button?.disabled, label).toBe(false)
    button?.click()
  }
  await settled()
}

test('two previews of one asset know nothing of each other', async () => {
  const [one, other] = previews()
  await press(one, 'Say', 'Submit')
  expect(document.body.textContent).toContain('Correct!')
  expect(other.textContent).toContain('Say ""')
  // The first preview has already used a try, yet this one still stands at 1 of 3 and has no
  // answer to check.
  await press(other, 'Submit (1 of 3)')
  expect(document.body.textContent).toContain('Please Attempt!')
})

test('Submit ends the recording of its own preview, and no other', async () => {
  const speaking = defineComponent(() => {
    const { recording, toggleRecording } = useAnswerRecorder(() => {}, { isTrial: true })
    return () => h('button', { onClick: () => toggleRecording(0) }, recording.value === 0 ? 'Stop' : 'Record')
  })
  const [one, other] = previews({}, speaking)
  await press(other, 'Record')
  // Both are recording when the first is submitted. Its button must return to "Record" while the
  // other still offers "Stop".
  await press(one, 'Record', 'Submit')
  expect(one.textContent).toContain('Record')
  expect(other.textContent).toContain('Stop')
})

test('a check that nobody answers costs no try, and leaves the bar as it was', async () => {
  // The component is a bare paragraph that never calls useExercise, so nothing responds to the
  // check. The second press finds its button only if the count is still 1 of 3.
  const [preview] = previews({ isAnswered: () => true }, () => h('p'))
  await press(preview, 'Submit (1 of 3)', 'Submit (1 of 3)')
})

test('a second press on Submit before the first is painted costs no try', async () => {
  const [preview] = previews({ isAnswered: () => true })
  await settled()
  // Clicked directly, because press() waits between clicks and would let the first one be painted.
  // Were both counted, the label would say 3 of 3.
  const submit = preview.querySelector<HTMLElement>('footer button')
  submit?.click()
  submit?.click()
  await settled()
  expect(preview.textContent).toContain('Submit (2 of 3)')
})

test('what could not be fetched is fetched again', async () => {
  // Both previews share this mock. The first call, from the preview under test, is rejected; later
  // calls return undefined, so "Try again" succeeds.
  const [preview] = previews({ prepare: vi.fn().mockRejectedValueOnce(new Error('No line')) })
  await settled()
  expect(preview.textContent).toContain('could not be loaded')
  expect(preview.textContent).not.toContain('Submit')
  await press(preview, 'Try again', 'Say', 'Submit')
})

test('a Refresh does without the line', async () => {
  // Only the first call brings anything and every later one fails, so after Refresh the exercise
  // must still be playable without a successful fetch.
  const prepare = vi.fn().mockResolvedValueOnce([]).mockRejectedValue(new Error('No line'))
  const [preview] = previews({ prepare, offers: ['refresh'] })
  await press(preview, 'Say')
  preview.querySelector<HTMLElement>('[aria-label="Refresh"]')?.click()
  await press(preview, 'Say')
})

test('code that does not come is asked for again', async () => {
  // Only setTimeout is faked, so that delays between attempts to load pass at once.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const load = vi.fn().mockRejectedValue(new Error('No line'))
  const [preview] = previews({}, late(load))
  await vi.runAllTimersAsync()
  expect(preview.textContent).toContain('could not be loaded')
  // press() waits on setTimeout, which would never fire by itself under fake timers.
  vi.useRealTimers()
  load.mockResolvedValue({ __esModule: true, default: () => 'Here it is' })
  await press(preview, 'Try again')
  expect(preview.textContent).toContain('Here it is')
})

// The last column holds the presses that lead to the failure: the check is reached only after an
// answer and Submit, the others fail without any press.
test.each([
  ['on entry', { canSubmit: throwing }, []],
  ['at what it has fetched', { prepare: () => Promise.reject(new Unusable()) }, []],
  ['while it is built', { blank: throwing }, []],
  ['at the check', { verdicts: throwing }, ['Say', 'Submit']],
])('an exercise that throws %s leaves a plain word', async (_when, changes, presses) => {
  const [preview] = previews(changes)
  await press(preview, ...presses)
  expect(preview.textContent).toContain('This exercise cannot be played.')
  // press() also demands that the button is there and enabled, so the learner is not stuck at the
  // broken exercise.
  await press(preview, 'Finish')
})
