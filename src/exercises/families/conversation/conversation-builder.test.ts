/*
 * Checks which lines of a conversation count as turns and which replies fit.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { conversationBuilder } from './conversation-builder'

const [yes, no] = [
  { text: 'Fine.', answer: 1 },
  { text: 'Ten.', answer: 0 },
]
/**
 * The first three entries are dropped; "Bye!" stays a line but is no turn, because its only reply
 * is empty.
 */
const item = exerciseItem('CB', [
  null,
  '',
  {},
  { text: 'How are you?', answer: [no, yes] },
  { text: 'Bye!', answer: [{ text: '' }] },
])

test('only lines with replies are judged, and 1 is as right as true', () => {
  expect(conversationBuilder.verdicts?.(item, [yes])).toEqual([true])
  expect(conversationBuilder.verdicts?.(item, [no])).toEqual([false])
})
