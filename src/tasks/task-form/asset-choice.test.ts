/*
 * Runs the asset choice of the task form without a server: the mocked products answer each search
 * with the same assets, and the tests tick lessons and rows as a teacher would. They check what is
 * then listed, chosen, marked and timed.
 */
import type { Lesson } from '@records/content/course-tree'
import { expect, test, vi } from 'vitest'
import { useAssetChoice } from './asset-choice'

// Vitest lifts this call above the imports, so the factory builds all that it needs inside itself.
vi.mock('@/api/products', () => {
  const asset = (asset_uid: string, asset_type_alias: string, options = {}): [string, unknown] => [
    asset_uid,
    { asset_uid, content: { content: { info: { asset_type_alias, duration: '01:00' }, epage: { options } } } },
  ]
  // The parent and child flags come as text, number and boolean, since stored content holds them
  // in such forms. 'withdrawn' is absent on purpose: lesson one names it, but it gets no row.
  const assets = new Map([
    asset('story', 'MEDIA', { is_parent: 'true', reference_assets: [{ value: 'question' }, { value: 'elsewhere' }] }),
    asset('question', 'MC', { is_child: 1 }),
    asset('elsewhere', 'MC', { is_child: true }),
    asset('reading', 'REC'),
    asset('dictation', 'DIC'),
    ['as text', { asset_uid: 'as text', content: '{"content":{"info":{"duration":"02:00"},"epage":{"options":{}}}}' }],
    ['unfinished', { asset_uid: 'unfinished', content: { content: { info: {}, epage: {} } } }],
  ])
  return { findAssets: async () => assets }
})

const lesson = (id: string, ...uids: string[]): Lesson => ({
  id,
  way: [id],
  items: uids.map((uid) => ({ id: uid, value: uid })),
})
const one = lesson('one', 'story', 'question', 'withdrawn', 'reading')
const two = lesson('two', 'reading', 'dictation')

test('listed children follow their parent, and a lesson that is ticked again brings its ticks back', async () => {
  const choice = useAssetChoice(() => false)
  await choice.tickLessons([two])
  await choice.tickLessons([one])
  expect(choice.tickedArr.map(({ id }) => id)).toEqual(['reading', 'dictation', 'story', 'question'])

  // 'question' comes along as a listed child of 'story', while 'elsewhere' is in no ticked lesson
  // and stays out. The result follows the rows, not the order of ticking, and three assets of 60
  // seconds make 180.
  choice.tick(['story', 'dictation'])
  expect([choice.data1.exersices, choice.estimatedtime]).toEqual([['dictation', 'story', 'question'], 180])
  choice.untickLesson(two)
  expect([choice.data1.exersices, choice.estimatedtime]).toEqual([['story', 'question'], 120])
  // The tick of 'dictation' outlasted its row and counts again. 'elsewhere' is listed only now,
  // after its parent was ticked, and so remains unticked.
  await choice.tickLessons([two, lesson('three', 'elsewhere')])
  expect(choice.data1.exersices).toEqual(['story', 'question', 'dictation'])
  // 'question' is still wanted here, but its parent 'story' has lost its tick and takes the child
  // with it.
  choice.tick(['question', 'dictation'])
  expect(choice.data1.exersices).toEqual(['dictation'])
})

test('a stored task keeps its order and its marks, but for those of unticked rows', async () => {
  const choice = useAssetChoice(() => false)
  const stored = { exersices: ['dictation', 'story', 'question', 'reading'], evaluationExe: ['reading', 'dictation'] }
  await choice.start(stored, [one, two])
  expect(choice.data1).toEqual(stored)

  // There is no place before the first, so this changes nothing; the next call brings 'reading'
  // from the last place to the front.
  choice.move(0, -1)
  choice.move(3, 0)
  // Unticking 'dictation' drops its mark for good. Ticking it again restores its place in the
  // order, but not the mark.
  choice.tick(['story', 'question', 'reading'])
  choice.tick(stored.exersices)
  expect(choice.data1).toEqual({ exersices: ['reading', 'dictation', 'story', 'question'], evaluationExe: ['reading'] })
})

test('assets are read from text too, and one that cannot be read does not hide the others', async () => {
  const choice = useAssetChoice(() => false)
  await choice.tickLessons([lesson('three', 'unfinished', 'as text'), two])
  expect(choice.tickedArr.map(({ id, seconds }) => [id, seconds])).toEqual([
    ['as text', 120],
    ['reading', 60],
    ['dictation', 60],
  ])
})

// With one book allowed, each tick starts from an empty list, so that even the tick of an unlisted
// row is forgotten. Otherwise 'dictation' would return with lesson two.
test('a book that was ticked earlier does not come back beside another', async () => {
  const choice = useAssetChoice(() => true)
  await choice.tickLessons([one, two])
  choice.tick(['dictation'])
  choice.untickLesson(two)
  choice.tick(['reading'])
  await choice.tickLessons([two])
  expect(choice.data1.exersices).toEqual(['reading'])
})
