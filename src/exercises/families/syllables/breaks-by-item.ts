import { nothingToSubmit, type ExerciseRules } from '@/exercises/contract/contract'
import { listIn } from '@/exercises/review/review'
import {
  breaksIn,
  gapsBetweenLetters,
  isSame,
  keysOf,
  reviewed,
  textsOf,
  type Breaks,
  type TextToBreak,
} from './breaks'

export const hasGaps = ({ text }: TextToBreak): boolean => gapsBetweenLetters(text).length > 0

/** Without a key, or without a gap to choose, nothing can be wrong. */
export const isRight = (word: TextToBreak, chosen: Breaks): boolean =>
  !word.key || !hasGaps(word) || isSame(chosen, word.key)

/** A word found at the first try counts in full, at every later one a share less. */
function wordScore(word: TextToBreak, tries: Breaks[], allowed: number): number {
  const found = tries.findIndex((chosen) => isRight(word, chosen))
  return found < 0 ? 0 : Math.max(0, allowed - found) / allowed
}

/** Words to be broken between their letters, each with its own tries. The answer holds the tries of every word. */
export const breaksByItem: ExerciseRules<Breaks[][]> = {
  ...nothingToSubmit,
  isSelfPaced: () => true,
  outcome(item, answer, { noofattempts, isCourse }) {
    const scores = textsOf(item).map((word, row) => wordScore(word, answer[row] ?? [], noofattempts || 1))
    const mean = (scores.reduce((sum, score) => sum + score, 0) / (scores.length || 1)).toFixed(2)
    const score = isCourse ? undefined : mean
    return {
      userAnswer: answer.map((ans, row) => ({ ans, duration: 0, score: row ? undefined : score })),
      actualAnswer: keysOf(item),
      genericScore: Number(score ?? 0),
    }
  },
  review: (item, { answers }) =>
    textsOf(item)
      .slice(0, answers.length)
      .map((word, row) => ({
        heading: `Option : ${row + 1}`,
        rows: listIn(answers[row])
          .map(breaksIn)
          .map((chosen, attempt) => ({
            label: `Attempt : ${attempt + 1}`,
            pieces: reviewed(word.text, chosen, isRight(word, chosen)),
          })),
      })),
}
