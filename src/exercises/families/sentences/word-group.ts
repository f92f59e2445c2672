/*
 * Judges words that were sorted into groups, comparing the tiles placed in each group with the
 * words fetched for it. All judging runs through `tally`, which counts with `belong`; verdicts,
 * partial score and review are views of that one count. Groups are matched by position, so the
 * answer must list them in the order of the stored rows.
 */
import type { AssetContent } from '@records/content/asset-content'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, markedOption, textIn } from '@/exercises/review/review'
import type { WordTile } from '@/exercises/widgets/game/word-tiles'
import { placesIn } from '@/exercises/widgets/places-in'
import { tileOf, type Tile } from './tiles'
import { fetchGroups, groupsOf, type StoredGroup } from './titled-words'

type Placed = { item: Pick<WordTile, 'uid'> }[]

/** Whether each tile belongs to the group that it lies in. */
export function belong(item: AssetContent, group: number, placed: Placed): boolean[] {
  const groups = groupsOf(item)
  const texts = new Map(groups.flatMap(({ words }) => words).map(({ uid, word }) => [uid, word]))
  // Words are compared by their text, with the uid only leading to it. Two tiles with different
  // uids but the same word can therefore stand in for each other.
  const wanted = groups[group]?.words.map(({ word }) => word) ?? []
  const given = placed.map(({ item: { uid } }) => texts.get(uid) ?? '')
  return placesIn(wanted, given).map((place) => place >= 0)
}

/** The words that the server knew are the key. */
function tally(item: AssetContent, answer: Placed[]) {
  return groupsOf(item).map(({ words: { length: total } }, group) => {
    const placed = answer[group] ?? []
    const correct = belong(item, group, placed).filter(Boolean).length
    // The length check catches strays: with 3 words wanted, 3 right tiles and 1 foreign one give
    // correct 3 of 3, yet the group is wrong because 4 were placed.
    return { correct, total, isRight: correct === total && placed.length === total }
  })
}

function placedIn(stored: unknown) {
  return listIn(stored).map((tile) => {
    const { uid, word } = fieldsIn(fieldsIn(tile).item)
    return { item: { uid: textIn(uid), word: textIn(word) } }
  })
}

/** Words from one bank are sorted back into their groups. The answer is the tiles of each group. */
export const wordGroup: ExerciseRules<Tile<WordTile>[][]> = {
  prepare: fetchGroups,
  blank: (item) => rowsOf(item).map(() => []),
  isAnswered: (_item, answer) => answer.some((tiles) => tiles.length),
  keepsVerdictUp: true,
  verdicts: (item, answer) => tally(item, answer).map(({ isRight }) => isRight),
  solution: (item) => groupsOf(item).map(({ words }) => words.map(tileOf)),
  partialScore: (item, answer) =>
    tally(item, answer).reduce(
      (sum, { correct, total }) => ({ correct: sum.correct + correct, total: sum.total + total }),
      { correct: 0, total: 0 },
    ),
  // The key lists the stored entries of each group, whereas `tally` counts the fetched words.
  key: (item) => rowsOf<StoredGroup>(item).map(({ words }) => words ?? []),
  logged: (_item, answer) =>
    answer.map((tiles) =>
      tiles.map(({ id, item: { word, uid, media } }) => ({ id, item: { word, uid, parts: { media }, id } })),
    ),
  review: byAttempt((item, ans) => {
    const answer = listIn(ans).map(placedIn)
    return tally(item, answer).map(({ isRight }, group) =>
      markedOption(group, (answer[group] ?? []).map((tile) => tile.item.word).join(' | '), isRight),
    )
  }),
}
