import type { AssetContent, Flag } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { Unusable } from '@/api/refusals'
import { fetchedOf, nothingToSubmit, rowsOf, type ExerciseRules, type Sitting } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, textIn } from '@/exercises/review/review'
import type { WordTileGroup } from '@/exercises/widgets/game/word-tiles'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { fetchGroup, type StoredGroup } from '../titled-words'

type StoredColumn = StoredGroup & { child?: Flag; content?: StoredGroup[]; beautify?: { width?: number | string } }

/** What gives one word to a sentence. Undivided, it has one part without a title. */
export interface Column {
  title: string
  /** In percent of the bank. */
  width?: number
  parts: WordTileGroup[]
}

export interface Submitted {
  sentence: string
  result: 'correct' | 'incorrect'
}

/** The form in which sentences are compared: capitals, and a blank around every sign but the apostrophe of "I'M". */
export function normalised(sentence: string): string {
  const tokens: string[] = sentence.toUpperCase().match(/\w+|[^\s\w]+/g) ?? []
  const isAttached = (token: string, place: number) =>
    token === "'" || (token.length === 1 && tokens[place - 1] === "'")
  return tokens
    .map((token, place) => (isAttached(token, place) ? token : ` ${token}`))
    .join('')
    .trim()
}

export function settingsOf(item: AssetContent) {
  const { answers, options } = item.content.epage
  const action = (options.action ?? {}) as Record<string, Flag>
  const sentences = listIn(answers).map((answer) => unescapeUnicode(textIn(fieldsIn(answer).sentence)))
  const accepted = [...new Set(sentences.map(normalised))].filter(Boolean)
  const wanted = Math.ceil(Number(action.maximum_answers))
  return {
    accepted,
    /** The same as they were written: what is compared has blanks that nobody should learn. */
    readable: accepted.map((form) => sentences.find((sentence) => normalised(sentence) === form)?.toUpperCase()),
    required: wanted > 0 ? Math.min(wanted, accepted.length) : accepted.length,
    checksTime: isOn(action.check_time),
    playsSound: isOn(action.play_audio),
  }
}

async function fetchColumn(stored: StoredColumn): Promise<Column> {
  const groups = isOn(stored.child, [true, 1, '1']) ? (stored.content ?? []) : [{ words: stored.words }]
  const width = parseFloat(textIn(stored.beautify?.width)) || undefined
  return { title: unescapeUnicode(stored.text), width, parts: await Promise.all(groups.map(fetchGroup)) }
}

/** Whether a sentence, in the form in which it is compared, can be built with at most one word of each column. */
function canBuild(form: string, columns: Column[]): boolean {
  const tried = new Set<string>()
  function goesOn(built: string, used: number[]): boolean {
    const begun = normalised(built)
    if (begun === form) return true
    const state = [begun, ...[...used].sort()].join()
    if (!form.startsWith(begun) || tried.has(state)) return false
    tried.add(state)
    return columns.some(
      ({ parts }, place) =>
        !used.includes(place) &&
        parts.some(({ words }) => words.some(({ word }) => goesOn(`${built} ${word}`, [...used, place]))),
    )
  }
  return goesOn('', [])
}

async function fetchColumns(item: AssetContent, { isReview }: Sitting): Promise<Column[]> {
  const columns = await Promise.all(rowsOf<StoredColumn>(item).map(fetchColumn))
  // What was played is reviewed, whatever it asked for.
  if (!isReview && !requiredOf(item, columns)) throw new Unusable('There is no sentence to build')
  return columns
}

export const columnsOf = fetchedOf<Column[]>

/** How many sentences end the game: never more than its words can build. */
export function requiredOf(item: AssetContent, columns = columnsOf(item)): number {
  const { accepted, required } = settingsOf(item)
  return Math.min(required, accepted.filter((form) => canBuild(form, columns)).length)
}

export const isAccepted = (item: AssetContent, sentence: string): boolean =>
  settingsOf(item).accepted.includes(normalised(sentence))

/** Every sentence is kept once, however often it is built. */
export function withSubmitted(item: AssetContent, userans: Submitted[], sentence: string): Submitted[] {
  if (userans.some((earlier) => normalised(earlier.sentence) === normalised(sentence))) return userans
  return [...userans, { sentence, result: isAccepted(item, sentence) ? 'correct' : 'incorrect' }]
}

export const foundIn = (userans: Submitted[]): string[] =>
  userans.filter(({ result }) => result === 'correct').map(({ sentence }) => sentence)

/** As many sentences as possible are built, with at most one word of each column. */
export const sentenceGame: ExerciseRules<{ userans: Submitted[] }> = {
  ...nothingToSubmit,
  blank: () => ({ userans: [] }),
  prepare: fetchColumns,
  isSelfPaced: () => true,
  outcome(item, { userans }, { duration }) {
    const { accepted: actualAns } = settingsOf(item)
    const correctAns = foundIn(userans).length
    const genericScore = correctAns / requiredOf(item)
    const attempt = { ans: { userans, actualAns, correctAns }, duration, score: genericScore.toFixed(2) }
    return { userAnswer: [attempt], actualAnswer: actualAns, genericScore }
  },
  review: byAttempt((_item, ans) =>
    listIn(fieldsIn(ans).userans).map((entry) => {
      const { sentence, result } = fieldsIn(entry)
      return { pieces: [{ bold: textIn(sentence) }, { isRight: result === 'correct' }] }
    }),
  ),
}
