/*
 * Reads a narrated text from the first row of an item and sets the rules for recording it. The
 * flag in that row decides whether anything can be submitted. Uploads get no verdict here: they
 * are logged and left to people to evaluate.
 */
import type { AssetContent, Flag } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import type { Narration } from '@records/content/timed-word'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byRating, recorded } from '@/exercises/review/review'

const CHAT = '66b5ce8d-1584-4b26-bb0e-4c44d283805d'

/**
 * Undefined when the item has no rows, which is why its callers fall back to an empty narration
 * and to an unset flag.
 */
const textOf = (item: AssetContent) => rowsOf<{ allow_record?: Flag; data?: Narration }>(item)[0]

export const narrationOf = (item: AssetContent): Narration => textOf(item)?.data ?? {}

export const isChat = (item: AssetContent): boolean => item.content.info.asset_subtype === CHAT

export const allowsRecording = (item: AssetContent): boolean => isOn(textOf(item)?.allow_record)

/** A text to hear and, where it is asked for, to read aloud: the upload's id, once there is one. */
export const readAlong: ExerciseRules<string[]> = {
  blank: () => [],
  goesOn: true,
  isAnswered: (_item, uploads) => uploads.length > 0,
  canSubmit: allowsRecording,
  isEvaluatedByPeople: () => true,
  isAlwaysForTeacher: true,
  offers: ['next', 'finish'],
  // One list for each upload: ["a"] is logged as [["a"]], and without an upload the log stays
  // empty.
  logged: (_item, uploads) => uploads.map((upload) => [upload]),
  review: byRating((upload) => [recorded(upload)]),
}
