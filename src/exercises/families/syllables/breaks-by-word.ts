import type { AssetContent } from '@records/content/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, option } from '@/exercises/review/review'
import { breaksIn, gapsBetweenWords, isSame, keysOf, reviewed, textsOf, type Breaks } from './breaks'

/** Null for a text that was never touched. */
type Answer = (Breaks | null)[]

/** Without a break in the whole key, the texts are right as they stand. */
const isUnbroken = (item: AssetContent) => keysOf(item).every((key) => !key.length)

const verdicts = (item: AssetContent, answer: Answer) => keysOf(item).map((key, row) => isSame(answer[row] ?? [], key))

/** Sentences to be broken between their words, and submitted together. */
export const breaksByWord: ExerciseRules<Answer> = {
  blank: (item) => textsOf(item).map(() => null),
  isAnswered: (item, answer) => answer.some((chosen) => chosen?.length) || isUnbroken(item),
  refusesSilently: true,
  asked: (item) => textsOf(item).filter(({ text }) => (isUnbroken(item) ? text : gapsBetweenWords(text).length)),
  verdicts,
  solution: keysOf,
  key: keysOf,
  review: byAttempt((item, ans) => {
    const answer = listIn(ans).map(breaksIn)
    const right = verdicts(item, answer)
    return textsOf(item).map(({ text }, row) => option(row, ...reviewed(text, answer[row] ?? [], right[row] ?? false)))
  }),
}
