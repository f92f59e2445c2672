import type { Instruction } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export const MICROPHONE = '🎙'

/** Words that authors write for signs; a longer word stands before the one that it begins with. */
const SIGNS = [
  ['symbolofintegal', '∮'],
  ['iconforaudioplay', '♪'],
  ['iconforaudiorecordplay', '►'],
  ['iconforaudiorecord', MICROPHONE],
] as const

/** What the learner is told to do, line by line; none when there is nothing to say. */
export function instructionLines({ text, multi_line, multi_text }: Instruction = {}): string[] {
  if (isOn(multi_line)) return (multi_text ?? []).map((line) => unescapeUnicode(line.text))
  const withSigns = SIGNS.reduce((words, [word, sign]) => words.replace(word, sign), unescapeUnicode(text))
  return withSigns.trim() ? [withSigns] : []
}
