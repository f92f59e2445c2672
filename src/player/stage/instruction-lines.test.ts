/*
 * Checks the instruction lines given for a text with signs, for a blank one, for several lines and
 * for no instruction.
 */
import { expect, test } from 'vitest'
import { instructionLines } from './instruction-lines'

test.each([
  [{ text: 'Press iconforaudiorecordplay, then iconforaudiorecord.' }, ['Press ►, then 🎙.']],
  [{ text: ' ' }, []],
  [{ text: 'One line', multi_line: '1', multi_text: [{ text: 'Listen.' }, { text: 'Write.' }] }, ['Listen.', 'Write.']],
  [undefined, []],
])('%j', (instruction, lines) => {
  expect(instructionLines(instruction)).toEqual(lines)
})
