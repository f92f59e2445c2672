import type { AssetContent } from '@records/asset-content'
import { isOn } from '@records/is-on'
import type { Review } from '@/exercises/review/review'
import type { BusEvents } from '@/mixins/bus-events'

/** What every exercise component takes from the page that shows it. */
export interface ExerciseProps {
  jsonEx: AssetContent
  /** The item's place in the list that is played. Without it the exercise can be tried, but nothing is kept. */
  currentExnum?: number
  /** The page asks for the key. */
  showanswer?: boolean
  /** Only `true` puts the rows into a new order for a new try; a "true" in text does not. */
  shufflefunctionality?: unknown
  /** "Report" when a past answer is reviewed. */
  pagefrom?: string
}

export type Verdict = 'right' | 'wrong'

type EventsWith<Values extends unknown[]> = {
  [Name in keyof BusEvents]: BusEvents[Name] extends Values ? Name : never
}[keyof BusEvents]

/**
 * All that the page, the footer, the record and the review have to know of an exercise type. Pure functions of the
 * stored item and the learner's answer: marks, verdict and score come from here, there is no second comparison.
 */
export interface ExerciseRules<Answer = unknown> {
  /** The answer from which the learner starts, in its full length. */
  blank(item: AssetContent): Answer
  /** A learner who comes back goes on from the stored answer; otherwise every visit starts empty. */
  goesOn?: boolean
  /** Whether there is enough of an answer to submit. */
  isAnswered(item: AssetContent, answer: Answer): boolean
  /** An unfinished answer is refused without the reminder "Please Attempt!". */
  refusesSilently?: boolean

  /** One verdict for every scored entry. Missing where there is nothing to compare with. */
  verdicts?(item: AssetContent, answer: Answer): boolean[]
  /** The answer that the key asks for, as a learner would have given it. */
  solution?(item: AssetContent): Answer
  /** How much of a partly right answer counts, where that is not simply the right verdicts. */
  partialScore?(item: AssetContent, answer: Answer): { correct: number; total: number }

  /** The key as the attempt's record keeps it (`actualAnswer`); "" when missing. */
  key?(item: AssetContent): unknown
  /** An answer as the attempt's record keeps it (`ans`); as it was given when missing. */
  logged?(item: AssetContent, answer: Answer): unknown
  /** How the answers of a record are listed later. Their marks come from the same comparison as the verdicts. */
  review: Review

  /** A teacher, or the learner with stars, evaluates the answer. */
  isEvaluatedByPeople?(item: AssetContent): boolean
  /** The learner rates every row with stars after Submit, and is asked before going on without. */
  isRatedByLearner?: boolean
  /** Whether the learner can submit it; those that cannot, and do not pace themselves, offer Next from the start. */
  canSubmit?(item: AssetContent): boolean
  /** A game with tries of its own: no Submit, and Next once it has sent `showfinishornext`. */
  isSelfPaced?(item: AssetContent): boolean
  /** Records count it among what was shown, not among what was practised. */
  isPresentation?: boolean

  checkEvent?: EventsWith<[index: number, again: false]>
  resetEvent?: EventsWith<[index: number]>
}

/** The rows of an item, in the shape of its type. */
export function rowsOf<Row>(item: AssetContent): Row[] {
  const { content } = item.content.epage.options
  return Array.isArray(content) ? content : []
}

/** For the types that may be submitted as they are. */
export const alwaysAnswered = (): boolean => true

/** For the types that can also be shown as a presentation, with nothing to attempt. */
export const unlessPresentation = (item: AssetContent): boolean => !isOn(item.content.info.is_presentation)
