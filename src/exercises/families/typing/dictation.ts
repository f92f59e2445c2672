/*
 * Compares typed texts with the accepted spellings of the recordings, position by position. One
 * switch, `isForTeacher`, decides how the work is kept: it empties the key, changes the logged
 * shape and picks the review by rating instead of the one by attempt. Those three must stay in
 * step, since a record is reviewed according to the same switch.
 */
import type { AssetContent, Media } from '@records/content/asset-content'
import { byAttempt, byRating, markedOption, textIn, textsIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { isSameText } from './same-text'

interface DictatedText {
  /** What is said; a list where several spellings are right. */
  text: string | string[]
  media?: Media
}

export const dictatedTextsOf = rowsOf<DictatedText>

export const spellingsOf = ({ text }: DictatedText): string[] => [text].flat().map(unescapeUnicode)

/** Only the text "false" hands the answers to the teacher. */
const isForTeacher = (item: AssetContent) => item.content.epage.options.autoMode === 'false'

/**
 * There is one verdict for each stored text, however many were typed; a missing entry is compared
 * as an empty text.
 */
const verdicts = (item: AssetContent, typed: string[]) =>
  dictatedTextsOf(item).map((row, position) =>
    spellingsOf(row).some((spelling) => isSameText(typed[position] ?? '', spelling)),
  )

const rated = byRating((typed) => [textIn(typed)])
const marked = byAttempt((item, ans) => {
  const typed = textsIn(ans)
  return verdicts(item, typed).map((isRight, position) => markedOption(position, typed[position] ?? '', isRight))
})

/** Listen and write: one text for each recording. */
export const dictation: ExerciseRules<string[]> = {
  blank: (item) => dictatedTextsOf(item).map(() => ''),
  // Each text must hold more than blanks; one empty field leaves the whole exercise unanswered.
  isAnswered: (_item, typed) => typed.every((text) => text.trim() !== ''),
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: isForTeacher,
  isRatedByLearner: true,
  verdicts,
  // Where several spellings are right, the solution shows the first, while the key keeps them all.
  solution: (item) => dictatedTextsOf(item).map((row) => spellingsOf(row)[0] ?? ''),
  key: (item) => (isForTeacher(item) ? '' : dictatedTextsOf(item).map(spellingsOf)),
  logged: (item, typed) => (isForTeacher(item) ? typed.map((text) => [text]) : typed),
  review: (item, past) => (isForTeacher(item) ? rated : marked)(item, past),
}
