import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { byAttempt, markedOption, textsIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'

interface IncompleteSentence {
  text: string
  answer?: { option_collection?: string[]; possibilities?: string[] }
  media?: Media
}

export const sentencesOf = rowsOf<IncompleteSentence>

/** Whole words are inserted, not letters. */
export const byWords = (item: AssetContent) => isOn(item.content.epage.options.splitByWords)

/** A word of the sentence as letters (or whole) and the numbered gaps around them. */
export type WordWithGaps = (string | number)[]

/** Letters have a gap on either side; whole words share the gaps between them. */
export function gapsIn(item: AssetContent, text: string): WordWithGaps[] {
  let gap = 0
  return unescapeUnicode(text)
    .split(' ')
    .map((word, position) => {
      const parts = byWords(item) ? [word] : [...word]
      const first = byWords(item) && position > 0 ? [] : [gap++]
      return [...first, ...parts.flatMap((part) => [part, gap++])]
    })
}

/** The sentence's words with what was inserted, by gap number. */
export function wordsWith(item: AssetContent, text: string, inserted: string[]): string[] {
  const filled = gapsIn(item, text).map((word) =>
    word.map((part) => (typeof part === 'number' ? (inserted[part] ?? '') : part)),
  )
  return byWords(item) ? filled.flat().filter(Boolean) : filled.map((word) => word.join('').replaceAll(' ', ''))
}

const originalWords = (item: AssetContent) => sentencesOf(item).map(({ text }) => wordsWith(item, text, []))
const joined = (sentences: string[][]) => sentences.map((words) => words.join(' ').trim())
const possibilities = ({ answer }: IncompleteSentence) =>
  (answer?.possibilities ?? []).map((sentence) => unescapeUnicode(sentence).trim())

const offersOf = ({ answer }: IncompleteSentence) =>
  (answer?.option_collection ?? []).filter((option) => unescapeUnicode(option).trim())

const verdictsOn = (item: AssetContent, built: string[]) =>
  sentencesOf(item).map((sentence, position) => possibilities(sentence).includes(built[position] ?? ''))

/** Letters or words are missing. The answer is each sentence's words as they stand now. */
export const insertElement: ExerciseRules<string[][]> = {
  blank: originalWords,
  isAnswered(item, answer) {
    const before = joined(originalWords(item))
    return joined(answer).some((sentence, position) => sentence !== before[position])
  },
  asked: (item) => sentencesOf(item).flatMap(offersOf),
  verdicts: (item, answer) => verdictsOn(item, joined(answer)),
  solution: (item) => sentencesOf(item).map((sentence) => (possibilities(sentence)[0] ?? '').split(' ')),
  key: (item) => sentencesOf(item).map(possibilities),
  logged: (_item, answer) => joined(answer),
  review: byAttempt((item, ans) => {
    const built = textsIn(ans)
    return verdictsOn(item, built).map((isRight, position) => markedOption(position, built[position] ?? '', isRight))
  }),
}

/** The sentence as it should be, in letters or words; those that it lacked are `isInserted`. */
export function keyOf(item: AssetContent, sentence: IncompleteSentence): { part: string; isInserted: boolean }[] {
  const parts = (text = '') => text.split(byWords(item) ? /(?= )/ : '')
  const rest = parts(unescapeUnicode(sentence.text))
  return parts(possibilities(sentence)[0]).map((part) => {
    const isInserted = part.trim() !== rest[0]?.trim()
    if (!isInserted) rest.shift()
    return { part, isInserted }
  })
}
