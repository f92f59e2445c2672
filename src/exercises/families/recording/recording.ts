import type { AssetContent, Media } from '@records/asset-content'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { styledLine, type StyledWord } from '@/exercises/widgets/styled-words'

interface SpokenSentence {
  text?: string
  /** Instead of a text: its words, each with its look. */
  richtext?: StyledWord[]
  media: Media
  /** On the first sentence: false shows one chosen sentence at a time. */
  option_list?: boolean | number | string
}

export const sentencesOf = rowsOf<SpokenSentence>

/** Whether the learner picks one sentence after another, instead of seeing them all. */
export function isOneAtATime(item: AssetContent): boolean {
  const { option_list: list } = sentencesOf(item)[0] ?? {}
  return list !== undefined && !list
}

export function sentenceMarkup({ text, richtext }: Partial<SpokenSentence> = {}): string {
  return text || styledLine(richtext ?? [])
}

/** Sentences to say aloud: the upload's id for each, null until it is recorded. */
export const recording: ExerciseRules<(string | null)[]> = {
  blank: (item) => sentencesOf(item).map(() => null),
  goesOn: true,
  isAnswered: (item, uploads) => sentencesOf(item).every((_sentence, position) => Boolean(uploads[position])),
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  isRatedByLearner: true,
  logged: (_item, uploads) => uploads.map((upload) => [upload]),
}
