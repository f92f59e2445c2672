/*
 * Rules for free answers that people rate, so no verdicts are worked out here. An answer holds one
 * entry per prompt, in the same order, starting as null. For a review, each entry is turned into
 * its text, its recording, or a note that nothing was attempted.
 */
import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import type { WrittenAnswer } from '@records/work/written-answer'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byRating, fieldsIn, NOT_ATTEMPTED, textIn, type ReviewPiece } from '@/exercises/review/review'

export const promptsOf = rowsOf<{ text?: string; media?: Media }>

export const asksForRecording = (item: AssetContent): boolean => isOn(item.content.epage.options.record, [true, 1, '1'])

/** NaN where there is none. */
export const charLimitOf = (item: AssetContent): number => parseInt(String(item.content.epage.options.char_limit))

function piecesOf(given: unknown): ReviewPiece[] {
  const { text1, recording } = fieldsIn(given)
  const [markup, upload] = [textIn(text1), textIn(recording)]
  // The text comes before the recording, and an absent one adds no piece, so the list is empty
  // only when both are.
  const pieces = [...(markup ? [{ markup }] : []), ...(upload ? [{ upload }] : [])]
  return pieces.length ? pieces : [NOT_ATTEMPTED]
}

/** Free answers, written and perhaps spoken; null for an item that is untouched. */
export const noteBox: ExerciseRules<(WrittenAnswer | null)[]> = {
  blank: (item) => promptsOf(item).map(() => null),
  goesOn: true,
  // One prompt that is still null or has an empty text leaves the whole exercise unanswered.
  isAnswered: (item, notes) => promptsOf(item).every((_prompt, row) => notes[row] && notes[row].text1 !== ''),
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  isRatedByLearner: true,
  // Each note is wrapped in a list of its own, an untouched one as [null].
  logged: (_item, notes) => notes.map((note) => [note]),
  review: byRating(piecesOf),
}
