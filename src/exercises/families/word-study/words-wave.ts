import type { AssetContent } from '@records/content/asset-content'
import { fetchedOf, rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, option, recorded, type ReviewPiece } from '@/exercises/review/review'
import { fetchWordTiles, type WordTile } from '@/exercises/widgets/game/word-tiles'

/** For each sentence, the upload's id for each word. What was not recorded is null, or missing at the end. */
export type SpokenWords = ((string | null)[] | null)[]

export const sentencesOf = rowsOf<{ text?: string; words?: string[] }>

export const fetchWords = (item: AssetContent) =>
  Promise.all(sentencesOf(item).map(({ words }) => fetchWordTiles(words)))

/** The words of each sentence. A recording belongs to the word in its position here. */
export const wordsOf = fetchedOf<WordTile[][]>

export function allowsRecording({ content }: AssetContent): boolean {
  const action = content.epage.options.action as { allow_record?: unknown } | undefined
  return Boolean(action?.allow_record)
}

/** The entries with this one in its position, and null in the holes before it. */
function placed<Entry>(entries: (Entry | null)[], position: number, entry: Entry): (Entry | null)[] {
  const length = Math.max(entries.length, position + 1)
  return Array.from({ length }, (_hole, other) => (other === position ? entry : (entries[other] ?? null)))
}

export const withRecording = (answer: SpokenWords, sentence: number, word: number, uploadId: string): SpokenWords =>
  placed(answer, sentence, placed(answer[sentence] ?? [], word, uploadId))

/** Every word with its letter. Until the teacher has rated them, the words as far as they were recorded. */
function reviewOf(uploads: unknown[], ratings: unknown[]): ReviewPiece[] {
  return Array.from({ length: Math.max(uploads.length, ratings.length, 1) }).flatMap((_word, place) => [
    { bold: `${String.fromCharCode(97 + place)}.` },
    { rating: ratings[place] },
    recorded(uploads[place]),
  ])
}

/** Sentences whose words are heard and repeated one by one. One recorded word is an answer. */
export const wordsWave: ExerciseRules<SpokenWords> = {
  prepare: fetchWords,
  blank: () => [],
  // Where no word has a model, no microphone is ever offered.
  isAnswered: (item, answer) =>
    answer.length > 0 ||
    !wordsOf(item)
      .flat()
      .some(({ media }) => media.audio || media.video),
  canSubmit: allowsRecording,
  isEvaluatedByPeople: () => true,
  needsRecording: true,
  logged: (item, answer) => sentencesOf(item).map((_sentence, position) => [answer[position] ?? null]),
  review: byAttempt((_item, ans, ratings) =>
    listIn(ans).map((entry, position) =>
      option(position, ...reviewOf(listIn(listIn(entry)[0]), listIn(ratings[position]))),
    ),
  ),
}
