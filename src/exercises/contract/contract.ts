import type { AssetContent } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import type { Attempt } from '@records/work/user-log'
import { noReview, type Review } from '@/exercises/review/review'
import type { Check, ExerciseEvents } from './exercise-events'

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
  /** The attempts that the page allows, for those who count their own; 0 in a preview. */
  noofattempts?: number
  /** The attempts that are reviewed. */
  userAnswer?: Attempt[] | null
}

export type Verdict = 'right' | 'wrong'

type EventsWith<Values extends unknown[]> = {
  [Name in keyof ExerciseEvents]: ExerciseEvents[Name] extends Values ? Name : never
}[keyof ExerciseEvents]

/**
 * An `exercise` stands below its question and beside the instruction's media. The others have all the room below the
 * instruction, and a `page` has no instruction either.
 */
export type Layout = 'exercise' | 'media' | 'book' | 'page' | 'group'

/** Who plays, and for what. */
export interface Sitting {
  /** "" outside of an assignment. */
  assignmentID: string
  /** A learner works, and it is put on record: not so for a teacher, in a preview or in a review. */
  isLearner: boolean
  /** Inside another screen. Like a review, it writes nothing. */
  isPreview: boolean
  isReview: boolean
}

/** What a game makes of its own answer, for the record. */
export interface OwnOutcome {
  userAnswer: Attempt[]
  actualAnswer: unknown
  /** 0 to 1. */
  genericScore: number
}

/**
 * All that the page, the footer, the record and the review have to know of an exercise type. Pure functions of the
 * stored item and the learner's answer: marks, verdict and score come from here, there is no second comparison.
 * Only `prepare` calls the server.
 */
export interface ExerciseRules<Answer = unknown> {
  /**
   * The step on entry: fetches words, a drawing, a reading log. The exercise is shown when it has answered, and rules
   * and component find the result with `fetchedOf`. When it fails, the page offers another try, and the exercise is done
   * another time; `Unusable` says that there will never be anything to do.
   */
  prepare?(item: AssetContent, sitting: Sitting): Promise<unknown>

  /** The answer from which the learner starts, in its full length. */
  blank(item: AssetContent): Answer
  /** For what is answered as it stands, such as a shuffled list: drawn anew for every try. */
  opening?(item: AssetContent): Answer
  /** A learner who comes back goes on from the stored answer; otherwise every visit starts empty. */
  goesOn?: boolean
  /** A new try starts from the last answer, without its marks. */
  isMended?: boolean
  /** Whether there is enough of an answer to submit. */
  isAnswered(item: AssetContent, answer: Answer): boolean
  /** An unfinished answer is refused without the reminder "Please Attempt!". */
  refusesSilently?: boolean
  /** A reminder of its own, which shows how far the learner is. */
  reminder?(item: AssetContent, answer: Answer): { title: string; mainMessage: string; percent: number }

  /** One verdict for every scored entry. Missing where there is nothing to compare with. */
  verdicts?(item: AssetContent, answer: Answer): boolean[]
  /** The answer that the key asks for, as a learner would have given it. */
  solution?(item: AssetContent): Answer
  /** How much of a partly right answer counts, where that is not simply the right verdicts. */
  partialScore?(item: AssetContent, answer: Answer): { correct: number; total: number }

  /** The key as the attempt's record keeps it (`actualAnswer`); "" when missing. */
  key?(item: AssetContent): unknown
  /** An answer as the attempt's record keeps it (`ans`); as it was given when missing. `tries` are all submitted. */
  logged?(item: AssetContent, answer: Answer, tries: Answer[]): unknown
  /** A game's own entries, key and score, from the answer with which it ended. `duration` is in milliseconds. */
  outcome?(
    item: AssetContent,
    answer: Answer,
    game: { duration: number; noofattempts: number; isCourse: boolean },
  ): OwnOutcome
  /** How the answers of a record are listed later. Their marks come from the same comparison as the verdicts. */
  review: Review

  // The traits below are asked for on entry, before anything is fetched.

  /** A teacher, or the learner with stars, evaluates the answer. */
  isEvaluatedByPeople?(item: AssetContent): boolean
  /** The learner rates every row with stars after Submit, and is asked before going on without. */
  isRatedByLearner?: boolean
  /** It has no stars, and its record waits for the teacher whatever the task says. */
  isAlwaysForTeacher?: boolean
  /** What there is to answer, where that is not simply the item's rows. */
  asked?(item: AssetContent): unknown[]
  /** Nothing but recordings answers it: once the microphone has failed, there is a way on without. */
  needsRecording?: boolean
  /** What is recorded counts from then on, submitted or not. */
  keepsRecordings?: boolean
  /** Whether the learner can submit it; what cannot, and is no game, offers Next at once and is recorded as seen. */
  canSubmit?(item: AssetContent): boolean
  /** A game with tries of its own: no Submit, and Next once it has come to its `end` (see `useGame`). */
  isSelfPaced?(item: AssetContent): boolean
  /** Records count it among what was shown, not among what was practised. */
  isPresentation?: boolean

  layout?: Layout
  hidesInstruction?: boolean
  /** Buttons of the bar that need no attempt first. Prev is there whatever the options say; Refresh builds it anew. */
  offers?: ('prev' | 'next' | 'finish' | 'refresh')[]
  /** What the learner is told after handing it in to people. */
  submittedNotice?: string
  /** "Incorrect! Try again!" stays until it is closed, where the marks would go with it. */
  keepsVerdictUp?: boolean

  checkEvent?: EventsWith<Check>
  resetEvent?: EventsWith<[index: number]>
}

/** The rows of an item, in the shape of its type. */
export function rowsOf<Row>(item: AssetContent): Row[] {
  const { content } = item.content.epage.options
  return Array.isArray(content) ? content : []
}

/** What waits for an answer must have something to answer: nobody would ever get past it. */
export function canBePlayed(item: AssetContent, rules: ExerciseRules): boolean {
  const needsAnswer = rules.isSelfPaced?.(item) || rules.canSubmit?.(item) !== false
  return !needsAnswer || (rules.asked ?? rowsOf)(item).length > 0
}

/** What the type's `prepare` answered. */
export const fetchedOf = <Fetched>(item: AssetContent) => item.fetched as Fetched

/** For the types that may be submitted as they are. */
export const alwaysAnswered = (): boolean => true

/** For the types that can also be shown as a presentation, with nothing to attempt. */
export const unlessPresentation = (item: AssetContent): boolean => !isOn(item.content.info.is_presentation)

/** To begin the rules of what is only looked at, or tried without a verdict. */
export const nothingToSubmit = {
  blank: (): never[] => [],
  isAnswered: (): boolean => false,
  canSubmit: (): boolean => false,
  review: noReview,
} satisfies ExerciseRules
