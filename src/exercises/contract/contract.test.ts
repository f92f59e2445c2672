/*
 * Puts the rules and the component of the demo exercises to the same tests, on the asset as it is
 * and on an untidied copy. Server, recorder, drawings, chance and clock are mocked first; then the
 * variants are prepared by a top-level await, because `describe.each` needs its table before a
 * test runs. Some tests only compare what the rules answer, the others mount the component through
 * `onScreen` and read its text or work its controls.
 */
import { readFileSync } from 'node:fs'
import type { AssetContent } from '@records/content/asset-content'
import { createPinia } from 'pinia'
import * as quasar from 'quasar'
import { describe, expect, test, vi } from 'vitest'
import { createApp, h, type Component } from 'vue'
import { demoAssets, demoBooks } from '../../../server/demo/assets/all'
import { demoWords } from '../../../server/demo/words'
import { untidy } from '../../../tests/client/untidy'
import { exerciseTypeOf, exerciseTypes } from '../exercise-types'
import { noReview } from '../review/review'
import { alwaysAnswered, canBePlayed, type ExerciseProps, type ExerciseRules } from './contract'
import { provideExerciseHost } from './exercise-host'
import { createExerciseStore } from './exercise-store'
import type { ExerciseType } from './exercise-type'

type Call = { query: Record<string, string[]> }
/** What the server would answer to an exercise. */
const answers: Record<string, (call: Call) => unknown> = {
  'get-svg-content': ({ query }) => readFileSync(`server/demo/media/image/${query.asset}`, 'utf8'),
  'get-words': ({ query }) => query.word_uids?.flatMap((asked) => demoWords.filter(({ uid }) => uid === asked)),
}

// Vitest hoists this above the imports, so `answers` may be named only inside a function that runs
// later, as `find` does. A service without an entry there answers with an empty list.
vi.mock('@/api/server-client', () => ({
  app: { MEDIA_URL: '', service: (name: string) => ({ find: async (call: Call) => answers[name]?.(call) ?? [] }) },
  client: { on() {} },
  socket: { on() {}, off() {} },
  mediaBaseUrl: () => '',
}))
// Whoever presses Record has said something.
vi.mock('@/mixins/recording/AnswerRecorder', () => ({
  useAnswerRecorder: (keep: (upload: string, item: number) => void) => ({
    recording: { value: undefined },
    isOpening: { value: false },
    spoken: new Map(),
    // One press hands in an upload at once, so a single click is enough to answer a row.
    toggleRecording: (item: number) => keep('upload', item),
  }),
}))
// Node would be given the build that renders on a server.
vi.mock('quasar', () => vi.importActual('quasar/dist/quasar.client.js'))
// Drawings are cleaned, and their colours seen, only in a real browser.
vi.mock('@/components/drawing/drawing', async (original) => ({
  ...(await original()),
  readDrawing: (innerHTML: string) => Object.assign(document.createElement('div'), { innerHTML }).querySelector('svg'),
  fillOf: (part: Element) => part.getAttribute('fill'),
}))
// The promise never settles, so a request brings neither data nor an error.
vi.stubGlobal('fetch', () => new Promise(() => {}))
// What an editor asks of a browser.
Object.assign(document, { execCommand: () => true })
// Whatever is shuffled comes in the same order every time.
vi.spyOn(Math, 'random').mockReturnValue(0.5)
// Nobody waits for a die.
const { setTimeout: later } = globalThis
// The delay is dropped, but the work still runs in a later task, which `drawn` depends on. The
// real timer has to be taken beforehand: calling the global here would call this function again.
vi.stubGlobal('setTimeout', (work: () => void) => later(work))

const inPreview = { assignmentID: '', isLearner: false, isPreview: true, isReview: false }
/**
 * Does what the page does on entry: the result goes into `fetched`, where `fetchedOf` looks for
 * it.
 */
const prepared = async (item: AssetContent, rules: ExerciseRules) => ({
  ...item,
  fetched: await rules.prepare?.(item, inPreview),
})

const isPage = ({ content }: AssetContent) => ['ILT', 'GRP'].includes(content.info.asset_type_alias)

/** A preview may show another variant of a type. */
const variants = [...demoAssets, ...demoBooks]
  .filter(({ content }) => !isPage(content))
  .flatMap(({ asset_name: name, content }) => {
    const types = [false, true].map((isPreview) => exerciseTypeOf(content.content.info, isPreview))
    // The set drops the second type where a preview shows the same one. An asset that no type
    // plays stays in as undefined and is reported by name further down.
    return [...new Set(types)].map((type) => ({ name, content, type }))
  })

test('the demo school has a lesson for every line of the table of types', () => {
  // Lines are compared by identity, and a failure lists the very lines that no demo asset reaches.
  expect(exerciseTypes.filter((line) => !variants.some(({ type }) => type === line))).toEqual([])
})

const exercises = await Promise.all(
  variants.map(async ({ name, content, type }) => {
    if (!type) throw new Error(`No exercise plays "${name}"`)
    return {
      name,
      tidy: await prepared(content, type.rules),
      careless: await prepared(untidy(content), type.rules),
      type,
    }
  }),
)

/**
 * JSON drops fields that are undefined and turns undefined entries into null, so [1, undefined]
 * comes back as [1, null]. A bare undefined cannot make the trip: `JSON.parse` throws on it.
 */
const stored = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * Vue flushes its updates in microtasks, which are done before the next timer fires.
 */
const drawn = () => new Promise((resolve) => setTimeout(resolve))

/** An exercise on screen, for as long as `look` takes. Whatever it throws fails the test. */
async function onScreen<Seen>(component: Component, look: (page: HTMLElement) => Seen): Promise<Awaited<Seen>> {
  const page = document.body.appendChild(document.createElement('div'))
  const errors: unknown[] = []
  const app = createApp(component)
  app.use(createPinia()).use(quasar.Quasar, { components: quasar as object, directives: quasar as object })
  // Vue hands over what is thrown in rendering, hooks and event handlers; it is gathered here and
  // compared with an empty list after `look`.
  app.config.errorHandler = (error) => errors.push(error)
  app.mount(page)
  await vi.dynamicImportSettled()
  // What is drawn only once it is mounted.
  await drawn()
  const seen = await look(page)
  expect(errors).toEqual([])
  app.unmount()
  page.remove()
  return seen
}

/** What can be read of it. */
const textOn = (component: Component, props: ExerciseProps): Promise<string> =>
  onScreen(
    () => h(component, { ...stored(props) }),
    (page) => {
      // Two empty pages would read the same and let the comparison pass.
      expect(page.children).not.toHaveLength(0)
      return page.textContent
    },
  )

/** What a menu offers is tried before the next control of the page. */
const CONTROLS = ['[id^=q-portal] button', 'button, input, select, [contenteditable], audio, video']

/** Whether somebody who plays, fills and presses all that can be seen comes to an answer. */
function canBeAnswered({ rules, component }: ExerciseType, item: AssetContent): Promise<boolean> {
  // The store wraps the item and does not copy it, so answers are written into its options.
  // `lacking` builds new options each time, which keeps the shared exercise unanswered.
  const store = createExerciseStore([item])
  const host = {
    setup() {
      provideExerciseHost(store)
      return () => h(component, { jsonEx: store.exerciseJson[0], currentExnum: 0 })
    },
  }
  return onScreen(host, async () => {
    const tried = new Set<Element>()
    for (;;) {
      const given = store.exerciseJson[0]?.content.epage.options.user_answer as unknown[] | undefined
      // `useExercise` may store [] at the start of a try, whatever the shape of the answer; an
      // empty list is therefore read as the blank answer.
      if (rules.isAnswered(item, given?.length ? given : rules.blank(item))) return true
      // Controls are looked up anew on each turn, since a press may draw others. Flattening keeps
      // the order of `CONTROLS`, and a button with neither content nor label is passed over.
      const next = CONTROLS.flatMap((kind) => [...document.querySelectorAll<HTMLInputElement>(kind)]).find(
        (control) =>
          !tried.has(control) &&
          (control.localName !== 'button' || control.innerHTML || control.getAttribute('aria-label')),
      )
      if (!next) return false
      tried.add(next)
      if (next.isContentEditable) next.innerHTML = 'word'
      next.value = next.querySelector('option:last-child')?.textContent ?? 'word'
      // These events do not bubble: a listener on a parent element does not hear them unless it
      // captures.
      for (const event of ['click', 'input', 'change', 'play', 'ended']) next.dispatchEvent(new Event(event))
      await drawn()
    }
  })
}

/** The exercise without what stands in this field, wherever that is. */
function lacking(item: AssetContent, missing: string, isEmpty: boolean): AssetContent {
  // As a reviver of `JSON.parse` this runs for each field at any depth, and undefined removes the
  // field. When emptied, a list becomes [] and anything else, even a number or an object, becomes
  // "".
  const lack = (field: string, value: unknown) =>
    field !== missing ? value : isEmpty ? (Array.isArray(value) ? [] : '') : undefined
  const { info, epage } = item.content
  const options = JSON.parse(JSON.stringify(epage.options), lack)
  return { ...item, content: { info, epage: { ...epage, options } } }
}

function fieldsOf(item: AssetContent): string[] {
  const fields = new Set<string>()
  // The replacer serves only to visit the fields; it returns each value unchanged so that the walk
  // goes deeper. {content: [{text: "a"}]} visits "", content, 0 and text, of which the pattern
  // keeps content and text.
  JSON.stringify(item.content.epage.options, (field, value) => (/\D/.test(field) && fields.add(field), value))
  return [...fields]
}

/** What the player relies on, whatever the type: every demo asset is held to it, as it is and stored carelessly. */
describe.each(exercises)('$name', ({ tidy, careless, type }) => {
  const { rules, component } = type
  const marksOn = (item: AssetContent, ans: unknown) =>
    rules
      .review(item, { answers: [ans], ratings: [] })
      .flatMap(({ rows }) => rows.flatMap(({ pieces }) => pieces))
      .flatMap((piece) => (typeof piece === 'object' && 'isRight' in piece ? piece.isRight : []))

  describe.each([
    { form: 'tidy', item: tidy },
    { form: 'untidy', item: careless },
  ])('$form', ({ item }) => {
    // The review reads records, so the answer is first put into the form that `logged` gives it,
    // as the only try, and sent through JSON.
    const logged = (answer: unknown) => stored(rules.logged ? rules.logged(item, answer, [answer]) : answer)

    // Compared by identity: a type with a function of its own that returns true is not skipped.
    test.skipIf(rules.isAnswered === alwaysAnswered)('an untouched exercise is unanswered', () => {
      expect(rules.isAnswered(item, rules.blank(item))).toBe(false)
    })

    test.runIf(rules.solution)('the key is an answer, all right, also after a way through JSON', () => {
      const solution = stored(rules.solution?.(tidy))
      expect(rules.isAnswered(item, solution)).toBe(true)
      expect(rules.verdicts?.(item, solution)).not.toContain(false)
      // The other way round, a key derived from the untidy item must satisfy the tidy one, so both
      // forms have to agree on it.
      expect(rules.verdicts?.(tidy, rules.solution?.(item))).not.toContain(false)
    })

    const isMarked = rules.solution && rules.review !== noReview && !rules.isEvaluatedByPeople?.(item)
    test.runIf(isMarked)('the review gives the key only ticks, and an untouched exercise not only ticks', () => {
      // The set must be exactly {true}: one cross fails, and so does a review without marks. For
      // the blank answer below, no marks at all are fine.
      expect(new Set(marksOn(item, logged(rules.solution?.(item))))).toEqual(new Set([true]))
      expect(new Set(marksOn(item, logged(rules.blank(item))))).not.toEqual(new Set([true]))
    })
  })

  test('the review takes whatever a record holds', () => {
    for (const ans of [undefined, null, 'text', 7, {}, [], [null], [[null]], [{}]]) {
      expect(() => marksOn(tidy, ans), JSON.stringify(ans)).not.toThrow()
    }
  })

  test.each([
    ['to be answered', {}],
    ['with its key', { showanswer: true, pagefrom: 'Report' }],
  ])('stored carelessly it reads the same, %s', async (_view, props) => {
    // Shuffled rows can be compared because `Math.random` is mocked to a constant.
    const expected = await textOn(component, { jsonEx: tidy, ...props })
    expect(await textOn(component, { jsonEx: careless, ...props })).toBe(expected)
  })

  // A drawing is the exercise itself.
  const isDrawing = tidy.content.info.asset_type_alias === 'INTERACT'

  test.skipIf(isDrawing)('whatever it lacks, it can be answered, offers the way on, or cannot be played', async () => {
    const deadEnds: string[] = []
    for (const field of fieldsOf(tidy)) {
      for (const isEmpty of [false, true]) {
        // `fetched` is carried over from the whole exercise; `prepare` does not run again for the
        // lacking one.
        const item = lacking(tidy, field, isEmpty)
        const hasWayOn =
          !canBePlayed(item, rules) || rules.canSubmit?.(item) === false || rules.offers?.includes('next')
        // Mounting comes last, only for items without another way on. Dead ends are gathered, so
        // one failure names all such fields.
        if (!hasWayOn && !(await canBeAnswered(type, item))) deadEnds.push(`${isEmpty ? 'empty' : 'without'} ${field}`)
      }
    }
    expect(deadEnds).toEqual([])
  })

  test.skipIf(isDrawing)('it is shown without its media', async () => {
    // This also strips `showmedia` and the like, at any depth; `prepared` then fetches anew for
    // what is left.
    const jsonEx = JSON.parse(JSON.stringify(tidy, (field, value) => (field.endsWith('media') ? undefined : value)))
    await textOn(component, { jsonEx: await prepared(jsonEx, rules) })
  })
})
