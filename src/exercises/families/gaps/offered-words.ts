import type { AssetContent } from '@records/content/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'
import { gapRules, gapsOf, itemsOf, shownGaps, wordOf, type GapAnswer } from './gap-rules'

/** Gaps filled with words that the exercise offers: nothing can be misspelt, so a word counts as it stands. */
export const offeredWords: ExerciseRules<GapAnswer> = {
  ...gapRules((_item, given, right) => given !== '' && given.trim() === right),
  asked: (item) => shownGaps(item).filter((alternatives) => alternatives.some(wordOf)),
}

/** The words offered for each gap of each item, right ones and wrong ones alike. */
export function offersOf(item: AssetContent): string[][][] {
  return itemsOf(item).map((row) => gapsOf(row).map((alternatives) => alternatives.map(wordOf)))
}
