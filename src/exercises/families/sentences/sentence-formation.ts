/*
 * Compares sentences with the words chosen for them after all blanks are taken out, so it does not
 * matter where the tiles divide a sentence. Verdicts and review share this comparison; one takes
 * the words from tiles, the other from the lists of a kept attempt. Rows and sentences are matched
 * by index, so their order must stay the same.
 */
import type { AssetContent } from '@records/content/asset-content'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, markedOption, textsIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { tileOf, type Tile } from './tiles'

const storedOf = rowsOf<{ text?: string }>
const sentencesOf = (item: AssetContent) => storedOf(item).map(({ text }) => unescapeUnicode(text))

/** The words of the sentences, and some that belong to none. */
export function bankOf(item: AssetContent): string[] {
  const { words, distractors } = fieldsIn(item.content.epage.options.source)
  return [...textsIn(words), ...textsIn(distractors)].map((word) => unescapeUnicode(word))
}

const withoutBlanks = (text: string) => text.replace(/ /g, '')
/**
 * Capitals and signs still count. A row that is absent is compared as an empty text.
 */
const isBuilt = (sentence: string, words: string[] = []) => withoutBlanks(words.join('')) === withoutBlanks(sentence)
const wordsIn = (tiles: Tile<string>[] = []) => tiles.map(({ item }) => item)

/** Several sentences are built from one bank, whose words never run out. The answer is the tiles of each. */
export const sentenceFormation: ExerciseRules<Tile<string>[][]> = {
  blank: (item) => storedOf(item).map(() => []),
  isAnswered: (_item, rows) => rows.some((tiles) => tiles.length),
  // Sentences alone are not enough: with no readable word in the bank, nothing is asked.
  asked: (item) => (bankOf(item).some((word) => word.trim()) ? storedOf(item) : []),
  verdicts: (item, rows) => sentencesOf(item).map((sentence, row) => isBuilt(sentence, wordsIn(rows[row]))),
  // Cut at blanks, "Good morning!" gives the tiles "Good" and "morning!", even if the bank holds
  // the "!" separately.
  solution: (item) => sentencesOf(item).map((sentence) => sentence.split(' ').filter(Boolean).map(tileOf)),
  key: (item) => storedOf(item).map(({ text }) => text ?? ''),
  // Only the words are kept, as one list for each sentence, which is the shape `review` reads.
  logged: (_item, rows) => rows.map((tiles) => wordsIn(tiles)),
  review: byAttempt((item, ans) =>
    sentencesOf(item).map((sentence, row) => {
      const words = textsIn(listIn(ans)[row])
      return markedOption(row, words.join(' '), isBuilt(sentence, words))
    }),
  ),
}
