import type { AssetContent, Media } from '@records/content/asset-content'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byRating, recorded } from '@/exercises/review/review'
import type { TextOrWords } from '@/exercises/widgets/styled-words'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

interface SpokenSentence extends TextOrWords {
  media?: Media
  /** On the first sentence: false shows one chosen sentence at a time. */
  option_list?: boolean | number | string
}

export const sentencesOf = rowsOf<SpokenSentence>

/** Whether the learner picks one sentence after another, instead of seeing them all. */
export function isOneAtATime(item: AssetContent): boolean {
  const { option_list: list } = sentencesOf(item)[0] ?? {}
  return list !== undefined && !list
}

/** A lone word is there to be looked at, and is shown very large. */
export function isOneWord(item: AssetContent): boolean {
  const [first, ...others] = sentencesOf(item)
  return Boolean(first?.text) && !others.length && !/\s/.test(unescapeUnicode(first?.text).trim())
}

/** Sentences to say aloud: the upload's id for each, null until it is recorded. */
export const recording: ExerciseRules<(string | null)[]> = {
  blank: (item) => sentencesOf(item).map(() => null),
  goesOn: true,
  isAnswered: (item, uploads) => sentencesOf(item).every((_sentence, position) => Boolean(uploads[position])),
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  isRatedByLearner: true,
  needsRecording: true,
  logged: (_item, uploads) => uploads.map((upload) => [upload]),
  review: byRating((upload) => [recorded(upload)]),
}
