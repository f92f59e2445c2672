/*
 * Checks other words typed for given words, where each word has its own number of fields and its
 * own list of accepted answers. `isAccepted` decides on a single field, and verdicts, partial
 * score and review all build on it. The answer is nested by word, but verdicts are flattened in
 * the same order as the fields in `asked`.
 */
import type { AssetContent, Media } from '@records/content/asset-content'
import { byAttempt, listIn, NOT_ATTEMPTED, option, textsIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { isSameText } from './same-text'

interface WordToReplace {
  text: string
  media?: Media
  NumberOfAnswers?: number
  /** Every word that is accepted. */
  answer?: string[] | ''
}

export const wordsOf = rowsOf<WordToReplace>

export const acceptedFor = ({ answer }: WordToReplace): string[] => (answer || []).map(unescapeUnicode)

/**
 * Blank input is ruled out first, since an empty entry among the accepted words would otherwise
 * match an empty field.
 */
const isAccepted = (word: WordToReplace, typed: string) =>
  typed.trim() !== '' && acceptedFor(word).some((accepted) => isSameText(typed, accepted))

const emptyFields = (item: AssetContent) =>
  wordsOf(item).map(({ NumberOfAnswers }) => Array.from({ length: NumberOfAnswers ?? 0 }, () => ''))

/** Other words for a word: per word, one text for each field. */
export const thesaurus: ExerciseRules<string[][]> = {
  blank: emptyFields,
  isAnswered: (_item, typed) => typed.flat().some((text) => text.trim() !== ''),
  refusesSilently: true,
  asked: (item) => emptyFields(item).flat(),
  // Two words with 2 and 3 typed fields give one list of 5 verdicts.
  verdicts: (item, typed) =>
    wordsOf(item).flatMap((word, position) => (typed[position] ?? []).map((text) => isAccepted(word, text))),
  // `slice` keeps as many accepted words as there are fields; further ones are still accepted when
  // typed.
  solution: (item) => wordsOf(item).map((word) => acceptedFor(word).slice(0, word.NumberOfAnswers ?? 0)),
  /** A word counts when all of its fields are right. */
  partialScore(item, typed) {
    // Fields right and wrong for one word, and right for another, give 1 correct of 2.
    const right = wordsOf(item).map((word, position) => (typed[position] ?? []).every((text) => isAccepted(word, text)))
    return { correct: right.filter(Boolean).length, total: right.length }
  },
  key: (item) => wordsOf(item).map(acceptedFor),
  review: byAttempt((item, ans) =>
    wordsOf(item).map((word, position) => {
      const fields = textsIn(listIn(ans)[position]).flatMap((typed, field) => [
        `${field + 1}) ${typed.trim() || NOT_ATTEMPTED}`,
        { isRight: isAccepted(word, typed) },
      ])
      return option(position, ...fields)
    }),
  ),
  checkEvent: 'check-answer-attempt-thesaurus',
}
