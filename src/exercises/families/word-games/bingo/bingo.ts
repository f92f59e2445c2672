import type { AssetContent, Flag } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { Unusable } from '@/api/refusals'
import { fetchedOf, nothingToSubmit, rowsOf, type ExerciseRules, type Sitting } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, textIn, textsIn } from '@/exercises/review/review'
import { timeAllowed } from '@/exercises/widgets/game/time-allowed'
import { fetchWordTiles, type WordTile } from '@/exercises/widgets/game/word-tiles'
import { placesIn } from '@/exercises/widgets/places-in'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

interface StoredWord {
  /** A word of the dictionary may carry its uid in `word` instead. */
  uid?: string
  word?: string
  hints?: { level: string; hint?: string }[]
}

interface StoredGroup {
  letters?: string
  correct_words?: { from_wordly?: StoredWord[]; others?: StoredWord[] }
  minimum_correct_answer?: number | string
}

type Switch = 'dont_repeat_letters' | 'change_on_success' | 'include_less_size_words' | 'check_time'
type Stored = { source_groups?: StoredGroup[]; number_of_letters?: number | string } & { [Name in Switch]?: Flag }

export interface Clue {
  hint: string
  word: string
}

/** A set of letters, and the words that can be made of it. */
export interface LetterSet {
  /** As they were authored: a record names its set by them. */
  letters: string
  /** In capitals, each once. */
  words: string[]
  clues: Clue[]
  /** So many words end the game. */
  minimum: number
}

export interface TriedWord {
  word: string
  result: 'correct' | 'incorrect'
  duration: number
}

export interface Answer {
  /** Every word once, in the order in which they were tried. */
  userans: TriedWord[]
  actualAns: string[]
  letters: string
  /** How many words were found. */
  correctAns: number
}

const storedOf = (item: AssetContent): Stored => rowsOf<Stored>(item)[0] ?? {}

export function settingsOf(item: AssetContent, { letters, words }: LetterSet) {
  const stored = storedOf(item)
  const all = [...unescapeUnicode(letters).toUpperCase()]
  return {
    pool: isOn(stored.dont_repeat_letters) ? [...new Set(all)] : all,
    reusesTiles: !isOn(stored.dont_repeat_letters, [0, '0', false, '', 'false']),
    slots: Number(stored.number_of_letters) || Math.max(...words.map(({ length }) => length)),
    checksAtOnce: isOn(stored.change_on_success, ['true']),
    takesShorterWords: isOn(stored.include_less_size_words),
    limit: isOn(stored.check_time) ? timeAllowed(item) : 0,
  }
}

const uidOf = ({ uid, word }: StoredWord) => uid || word || ''

export function letterSetOf(group: StoredGroup, dictionary: WordTile[]): LetterSet {
  const { from_wordly = [], others = [] } = group.correct_words ?? {}
  const entries = [
    ...from_wordly.map((entry) => ({ ...entry, word: dictionary.find(({ uid }) => uid === uidOf(entry))?.word })),
    ...others.map((entry) => ({ ...entry, word: unescapeUnicode(entry.word).toUpperCase() })),
  ].flatMap(({ word, hints }) => (word ? { word, clue: hints?.find(({ level }) => level === 'a1') } : []))
  const words = [...new Set(entries.map(({ word }) => word))]
  return {
    letters: group.letters ?? '',
    words,
    clues: entries.flatMap(({ word, clue }) => (clue ? { word, hint: unescapeUnicode(clue.hint) } : [])),
    minimum: Math.min(Number(group.minimum_correct_answer) || Infinity, words.length),
  }
}

/** The set with the words that can be laid with its letters, in the slots that there are. */
export function playableSet(item: AssetContent, set: LetterSet): LetterSet {
  const { pool, reusesTiles } = settingsOf(item, set)
  const isLaid = (word: string) => {
    const letters = reusesTiles ? [...new Set(word)] : [...word]
    return !placesIn(pool, letters).includes(-1)
  }
  const laid = set.words.filter(isLaid)
  const { slots, takesShorterWords } = settingsOf(item, { ...set, words: laid })
  const words = laid.filter(({ length }) => length === slots || (takesShorterWords && length < slots))
  const clues = set.clues.filter(({ word }) => words.includes(word))
  return { ...set, words, clues, minimum: Math.min(set.minimum, words.length) }
}

async function fetchLetterSets(item: AssetContent, { isReview }: Sitting): Promise<LetterSet[]> {
  const groups = storedOf(item).source_groups ?? []
  const uids = groups.flatMap(({ correct_words }) => correct_words?.from_wordly ?? []).map(uidOf)
  const dictionary = await fetchWordTiles([...new Set(uids)])
  const sets = groups.map((group) => letterSetOf(group, dictionary))
  // A review shows what was asked for when it was played.
  const asked = isReview ? sets : sets.map((set) => playableSet(item, set))
  const playable = asked.filter(({ letters, words }) => letters && words.length)
  if (!playable.length) throw new Unusable('There is no word to make')
  return playable
}

export const letterSetsOf = fetchedOf<LetterSet[]>

/** The clues of the set that a record was played with; where that is gone, the record's own words. */
export function cluesPlayed(item: AssetContent, ans: unknown): Clue[] {
  const { letters, actualAns } = fieldsIn(ans)
  const played = letterSetsOf(item).find((set) => !ans || set.letters === letters)
  return played?.clues ?? textsIn(actualAns).map((word) => ({ word, hint: '' }))
}

export const wordsWith = (result: TriedWord['result'], tried: TriedWord[]): string[] =>
  tried.filter((entry) => entry.result === result).map(({ word }) => word)

/** How these words end the game, if they do. */
export function endingOf({ words, minimum }: LetterSet, tried: TriedWord[]): 'success' | 'wrong words' | undefined {
  if (wordsWith('correct', tried).length >= minimum) return 'success'
  return wordsWith('incorrect', tried).length >= words.length ? 'wrong words' : undefined
}

/** Words are made of a set of letters, with clues, and against the clock where one is set. */
export const bingo: ExerciseRules<Answer> = {
  ...nothingToSubmit,
  blank: () => ({ userans: [], actualAns: [], letters: '', correctAns: 0 }),
  prepare: fetchLetterSets,
  isSelfPaced: () => true,
  outcome(_item, ans, { duration }) {
    const genericScore = ans.correctAns / ans.actualAns.length
    const userAnswer = [{ ans, duration, score: genericScore.toFixed(2) }]
    return { userAnswer, actualAnswer: ans.actualAns, genericScore }
  },
  review: byAttempt((_item, ans) =>
    listIn(fieldsIn(ans).userans)
      .map(fieldsIn)
      .map(({ word, result }) => ({ pieces: [{ bold: textIn(word) }, { isRight: result === 'correct' }] })),
  ),
}
