import type { AssetContent } from '@records/content/asset-content'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, markedOption } from '@/exercises/review/review'
import { shuffled } from '@/exercises/widgets/shuffled'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

const storedOf = rowsOf<{ text?: string; answer?: unknown }>

/** In the order of the key. */
export const sentencesOf = (item: AssetContent): string[] => storedOf(item).map(({ text }) => unescapeUnicode(text))

export const keyOrder = (item: AssetContent): number[] => [...storedOf(item).keys()]

/** Sentences that read the same can stand for each other. */
function verdicts(item: AssetContent, order: number[]): boolean[] {
  const sentences = sentencesOf(item)
  return sentences.map((sentence, place) => sentences[order[place] ?? -1] === sentence)
}

/** Sentences to be taken from a pool and put in order. The answer is their authored positions. */
export const sentenceChips: ExerciseRules<number[]> = {
  blank: () => [],
  isAnswered: (_item, order) => order.length > 0,
  refusesSilently: true,
  asked: (item) => sentencesOf(item).filter((sentence) => sentence.trim()),
  verdicts,
  solution: keyOrder,
  key: (item) => storedOf(item).map(({ answer }) => answer),
  review: byAttempt((item, ans) => {
    const order = listIn(ans).map(Number)
    const [sentences, right] = [sentencesOf(item), verdicts(item, order)]
    const rows = order.map((position, place) => ({ text: sentences[position] ?? '', isRight: right[place] }))
    return rows.filter(({ text }) => text.trim()).map(({ text, isRight }, row) => markedOption(row, text, isRight))
  }),
}

/** The same in one list, which is an answer as it stands. */
export const sentenceList: ExerciseRules<number[]> = {
  ...sentenceChips,
  opening: (item) => shuffled(keyOrder(item)),
}
