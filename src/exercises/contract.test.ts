/*
 * Holds the rules of each demo asset's type to two promises: a blank answer does not count as
 * answered, and the key, where there is one, earns no wrong verdict.
 */
import { describe, expect, test } from 'vitest'
import { demoAssets } from '../../server/demo/assets/all'
import { exerciseTypeOf } from './exercise-types'

/** What the player relies on, whatever the type: every demo asset is held to it. */
describe.each(demoAssets.map((asset) => ({ name: asset.asset_name, item: asset.content })))('$name', ({ item }) => {
  const { rules } = exerciseTypeOf(item.content.info) ?? {}

  test('an untouched exercise is unanswered', () => {
    // Without a type `rules` is undefined, and so is this result: the strict comparison fails then
    // too.
    expect(rules?.isAnswered(item, rules.blank(item))).toBe(false)
  })

  test.runIf(rules?.solution)('the key is an answer, all right, also after a way through JSON', () => {
    const solution = JSON.parse(JSON.stringify(rules?.solution?.(item)))
    expect(rules?.isAnswered(item, solution)).toBe(true)
    expect(rules?.verdicts?.(item, solution)).not.toContain(false)
  })
})
