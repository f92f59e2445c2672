/*
 * Checks that exercises given to the player become separate objects, that their ids are split and
 * that a child is matched to its parent. The cases share `choice`, so it must stay unchanged:
 * `exerciseList` works on a parsed copy, even when it is given an object.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../tests/client/exercise-item'
import { exerciseList, idsOf, parentOf } from './exercise-list'

const choice = exerciseItem('MC', [])

test('one asset in two tasks is two exercises, each with its own answer', () => {
  const [first, second] = exerciseList([
    { asset_uid: 'a|||morning', asset_name: 'Birds', content: choice },
    { asset_uid: 'a|||evening', asset_name: 'Birds', content: JSON.stringify(choice) },
  ])
  Object.assign(first?.content.epage.options ?? {}, { user_answer: [true] })
  // The id is the place in the list, so the second gets 1, and its answer stays empty though the
  // first was just answered.
  expect(second).toMatchObject({ assetId: 'a', content: { info: { id: 1 }, epage: { options: { user_answer: [] } } } })
  expect(choice.content.epage.options).not.toHaveProperty('user_answer')
})

test.each(['{broken', 'null', '{"content":{}}'])('an unreadable exercise (%s) keeps its place', (content) => {
  const exercises = exerciseList([
    { asset_uid: 'a', asset_name: 'A', content },
    { asset_uid: 'b', asset_name: 'B', content: choice },
  ])
  // The unreadable one falls back to an empty alias instead of being dropped, so the other stays
  // at index 1.
  expect(exercises.map(({ content }) => content.info.asset_type_alias)).toEqual(['', 'MC'])
})

test('the ids of an asset with and without its task', () => {
  expect(idsOf('asset|||task')).toEqual({ assetId: 'asset', taskID: 'task' })
  expect(idsOf('asset')).toEqual({ assetId: 'asset', taskID: '' })
})

test('a child finds its parent in the list', () => {
  const child = exerciseItem('COMP', [])
  // The first reference's `value` is compared with each `assetId`, here "text".
  Object.assign(child.content.epage.options, { is_child: true, reference_assets: [{ value: 'text' }] })
  const parent = { ...choice, assetId: 'text' }
  expect(parentOf(child, [child, parent])).toBe(parent)
  expect(parentOf(child, [child])).toBeUndefined()
  expect(parentOf(parent, [child, parent])).toBeUndefined()
})
