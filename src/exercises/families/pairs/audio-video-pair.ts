import type { AssetContent, Media } from '@records/content/asset-content'
import type { WordEntry } from '@records/content/word-entry'
import { isOn } from '@records/is-on'
import { app } from '@/api/server-client'
import { fetchedOf, rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { noReview, textsIn } from '@/exercises/review/review'
import type { StyledWord, TextOrWords } from '@/exercises/widgets/styled-words'

export interface PhoneticText {
  text?: string
  media?: Media
  /** Each word may point to the first (0) or the second (1) video. */
  richtext?: (StyledWord & { refrence_media?: 0 | 1 | null })[]
}

export interface Pair extends TextOrWords {
  /** The first and the second of the pair; of two videos, the first one's sound is a narration. */
  media?: Media
  secondary_media?: Media
  /** 0 when the first is right, 1 when the second is. */
  answer?: 0 | 1 | '0' | '1' | ''
  words?: string[]
  category?: string
  phonetics?: { text: string }[]
  phonetic_text?: PhoneticText[]
  extra_words?: { text: string; media?: Media }[]
}

export type PairKind = 'audio' | 'image' | 'video'

export interface PairOptions {
  action?: { media_pair?: PairKind; play_both_hide?: unknown }
  categories?: { value: string; text: string }[]
  common_text?: TextOrWords[]
  bottom_text?: TextOrWords[]
}

export const pairsOf = rowsOf<Pair>
export const pairOptionsOf = (item: AssetContent) => item.content.epage.options as PairOptions

/** With categories, each has its own pairs; otherwise there is one list of all. */
export function sectionsOf(item: AssetContent): { heading?: string; positions: number[] }[] {
  const pairs = pairsOf(item)
  const all = [...pairs.keys()]
  const { categories } = pairOptionsOf(item)
  if (!categories?.length) return [{ positions: all }]
  return categories.map(({ text, value }) => ({
    heading: text,
    positions: all.filter((position) => String(pairs[position]?.category) === String(value)),
  }))
}

/** The sides of a pair that there are to choose from. */
export const sidesOf = ({ media, secondary_media }: Pair, kind?: PairKind) =>
  ([0, 1] as const)
    .map((side) => ({ side, file: (kind && [media, secondary_media][side]?.[kind]) || '' }))
    .filter(({ file }) => file)

async function fetchCards(item: AssetContent): Promise<WordEntry[]> {
  const word_uids = [...new Set(pairsOf(item).flatMap(({ words }) => textsIn(words)))].filter(Boolean)
  return word_uids.length ? app.service('get-words').find({ query: { word_uids } }) : []
}

/** The words that have a card. */
export const cardsOf = fetchedOf<WordEntry[]>

const keyOf = ({ answer }: Pair) => (isOn(answer, [0, 1, '0', '1']) ? (Number(answer) as 0 | 1) : null)

/** Two sounds, pictures or films for each text: 0 for the first, 1 for the second, null while none is ticked. */
export const audioVideoPair: ExerciseRules<(0 | 1 | null)[]> = {
  prepare: fetchCards,
  blank: (item) => pairsOf(item).map(() => null),
  isAnswered: (_item, choices) => choices.some((choice) => choice !== null),
  refusesSilently: true,
  isPresentation: true,
  /** Without a key on its first pair there is only something to look at. */
  canSubmit: (item) =>
    pairsOf(item)
      .slice(0, 1)
      .some((pair) => keyOf(pair) !== null),
  asked: (item) =>
    sectionsOf(item)
      .flatMap(({ positions }) => positions)
      .flatMap((position) => sidesOf(pairsOf(item)[position] ?? {}, pairOptionsOf(item).action?.media_pair)),
  verdicts: (item, choices) =>
    pairsOf(item).map((pair, position) => keyOf(pair) !== null && keyOf(pair) === choices[position]),
  solution: (item) => pairsOf(item).map(keyOf),
  key: (item) => pairsOf(item).map(keyOf),
  review: noReview,
}
