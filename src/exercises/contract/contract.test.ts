import { describe, expect, test } from 'vitest'
import { demoAssets } from '../../../server/demo/assets/all'
import { alwaysAnswered } from './contract'
import { exerciseTypeOf } from '../exercise-types'

const exercises = demoAssets.map(({ asset_name: name, content: item }) => {
  const type = exerciseTypeOf(item.content.info)
  if (!type) throw new Error(`No exercise plays "${name}"`)
  return { name, item, rules: type.rules }
})

/** What the player relies on, whatever the type: every demo asset is held to it. */
describe.each(exercises)('$name', ({ item, rules }) => {
  test.skipIf(rules.isAnswered === alwaysAnswered)('an untouched exercise is unanswered', () => {
    expect(rules.isAnswered(item, rules.blank(item))).toBe(false)
  })

  test.runIf(rules.solution)('the key is an answer, all right, also after a way through JSON', () => {
    const solution = JSON.parse(JSON.stringify(rules.solution?.(item)))
    expect(rules.isAnswered(item, solution)).toBe(true)
    expect(rules.verdicts?.(item, solution)).not.toContain(false)
  })
})
