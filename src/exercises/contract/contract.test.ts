import { readFileSync } from 'node:fs'
import type { AssetContent } from '@records/content/asset-content'
import { createPinia } from 'pinia'
import * as quasar from 'quasar'
import { describe, expect, test, vi } from 'vitest'
import { createApp, type Component } from 'vue'
import { demoAssets, demoBooks } from '../../../server/demo/assets/all'
import { demoWords } from '../../../server/demo/words'
import { exerciseTypeOf, exerciseTypes } from '../exercise-types'
import { noReview } from '../review/review'
import { alwaysAnswered, type ExerciseProps, type ExerciseRules } from './contract'
import { untidy } from './untidy'

type Call = { query: Record<string, string[]> }
/** What the server would answer to an exercise. */
const answers: Record<string, (call: Call) => unknown> = {
  'get-svg-content': ({ query }) => readFileSync(`server/demo/media/image/${query.asset}`, 'utf8'),
  'get-words': ({ query }) => query.word_uids?.flatMap((asked) => demoWords.filter(({ uid }) => uid === asked)),
}

vi.mock('@/api/server-client', () => ({
  app: { MEDIA_URL: '', service: (name: string) => ({ find: async (call: Call) => answers[name]?.(call) ?? [] }) },
  client: { on() {} },
  socket: { on() {}, off() {} },
  mediaBaseUrl: () => '',
}))
// Node would be given the build that renders on a server.
vi.mock('quasar', () => vi.importActual('quasar/dist/quasar.client.js'))
// Drawings are cleaned, and their colours seen, only in a real browser.
vi.mock('@/components/drawing/drawing', async (original) => ({
  ...(await original()),
  readDrawing: (innerHTML: string) => Object.assign(document.createElement('div'), { innerHTML }).querySelector('svg'),
  fillOf: (part: Element) => part.getAttribute('fill'),
}))
vi.stubGlobal('fetch', () => new Promise(() => {}))
// What an editor asks of a browser.
Object.assign(document, { execCommand: () => true })
// Whatever is shuffled comes in the same order every time.
vi.spyOn(Math, 'random').mockReturnValue(0.5)

const inPreview = { assignmentID: '', isLearner: false, isPreview: true, isReview: false }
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
    return [...new Set(types)].map((type) => ({ name, content, type }))
  })

test('the demo school has a lesson for every line of the table of types', () => {
  expect(exerciseTypes.filter((line) => !variants.some(({ type }) => type === line))).toEqual([])
})

const exercises = await Promise.all(
  variants.map(async ({ name, content, type }) => {
    if (!type) throw new Error(`No exercise plays "${name}"`)
    return {
      name,
      tidy: await prepared(content, type.rules),
      careless: await prepared(untidy(content), type.rules),
      ...type,
    }
  }),
)

const stored = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/** What can be read of an exercise on screen. Whatever it throws fails the test. */
async function textOn(component: Component, props: ExerciseProps): Promise<string> {
  const page = document.createElement('div')
  const errors: unknown[] = []
  const app = createApp(component, { ...stored(props) })
  app.use(createPinia()).use(quasar.Quasar, { components: quasar as object, directives: quasar as object })
  app.config.errorHandler = (error) => errors.push(error)
  app.mount(page)
  await vi.dynamicImportSettled()
  // What is drawn only once it is mounted.
  await new Promise((resolve) => setTimeout(resolve))
  expect(errors).toEqual([])
  expect(page.children).not.toHaveLength(0)
  const text = page.textContent
  app.unmount()
  return text
}

/** What the player relies on, whatever the type: every demo asset is held to it, as it is and stored carelessly. */
describe.each(exercises)('$name', ({ tidy, careless, rules, component }) => {
  const marksOn = (item: AssetContent, ans: unknown) =>
    rules
      .review(item, { answers: [ans], ratings: [] })
      .flatMap(({ rows }) => rows.flatMap(({ pieces }) => pieces))
      .flatMap((piece) => (typeof piece === 'object' && 'isRight' in piece ? piece.isRight : []))

  describe.each([
    { form: 'tidy', item: tidy },
    { form: 'untidy', item: careless },
  ])('$form', ({ item }) => {
    const logged = (answer: unknown) => stored(rules.logged ? rules.logged(item, answer, [answer]) : answer)

    test.skipIf(rules.isAnswered === alwaysAnswered)('an untouched exercise is unanswered', () => {
      expect(rules.isAnswered(item, rules.blank(item))).toBe(false)
    })

    test.runIf(rules.solution)('the key is an answer, all right, also after a way through JSON', () => {
      const solution = stored(rules.solution?.(tidy))
      expect(rules.isAnswered(item, solution)).toBe(true)
      expect(rules.verdicts?.(item, solution)).not.toContain(false)
      expect(rules.verdicts?.(tidy, rules.solution?.(item))).not.toContain(false)
    })

    const isMarked = rules.solution && rules.review !== noReview && !rules.isEvaluatedByPeople?.(item)
    test.runIf(isMarked)('the review gives the key only ticks, and an untouched exercise not only ticks', () => {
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
    const expected = await textOn(component, { jsonEx: tidy, ...props })
    expect(await textOn(component, { jsonEx: careless, ...props })).toBe(expected)
  })

  // A drawing is the exercise itself.
  test.skipIf(tidy.content.info.asset_type_alias === 'INTERACT')('it is shown without its media', async () => {
    const jsonEx = JSON.parse(JSON.stringify(tidy, (field, value) => (field.endsWith('media') ? undefined : value)))
    await textOn(component, { jsonEx: await prepared(jsonEx, rules) })
  })
})
