import type { AssetContent, Media } from '@records/content/asset-content'
import { byAttempt, markedOption, textsIn } from '@/exercises/review/review'
import { placesIn } from '@/exercises/widgets/places-in'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { piecesOf, withoutMarkup } from '../gaps/gap-text'

interface Passage {
  text: string
  /** The marked phrases: the marker's id and the phrase. */
  answer?: [marker?: string, phrase?: string][] | ''
  media?: Media
  /** More to hear once the key is shown. */
  showmedia?: Media
}

/** Only the first passage of an item is played. */
export const passageOf = (item: AssetContent): Passage | undefined => rowsOf<Passage>(item)[0]

const WORD_OR_SIGN = /[\p{L}\p{M}\p{N}_$%&'’-]+|[^\s\p{L}\p{M}\p{N}_]+/gu
const split = (text: string): string[] => text.match(WORD_OR_SIGN) ?? []

const isWord = (token: string) => /[\p{L}\p{N}]/u.test(token)

/** What has to be found of a phrase: its words one by one, or the signs of one without words. */
function partsToFind(phrase: string): string[] {
  const parts = split(phrase)
  return parts.some(isWord) ? parts.filter(isWord) : parts
}

const markedPhrases = (item: AssetContent) => passageOf(item)?.answer || []

interface Token {
  text: string
  isMarked: boolean
  /** No blank parts it from the one before: a sign belongs to the word that it touches. */
  touchesLast: boolean
}

/** The words and signs of the passage, each of which can be selected. */
export function tokensOf(item: AssetContent): Token[] {
  const markers = markedPhrases(item).map(([marker]) => unescapeUnicode(marker).trim())
  let [begin, end] = [0, -1]
  return piecesOf(passageOf(item)?.text, (id) => markers.indexOf(id)).flatMap((piece) => {
    const text = withoutMarkup(piece.text)
    const tokens = [...text.matchAll(WORD_OR_SIGN)].map(({ 0: token, index }) => {
      const touchesLast = begin + index === end
      end = begin + index + token.length
      return { text: token, isMarked: piece.list !== undefined, touchesLast }
    })
    begin += text.length
    return tokens
  })
}

const wordsToFind = (item: AssetContent) =>
  markedPhrases(item).flatMap(([, phrase]) => partsToFind(unescapeUnicode(phrase)))

const textsOf = (item: AssetContent, selected: number[]) => {
  const tokens = tokensOf(item)
  return selected.map((position) => tokens[position]?.text ?? '')
}

/** One for every selected word, in whatever order, then a wrong one for every word that was not found. */
function verdictsOn(item: AssetContent, words: string[]): boolean[] {
  const toFind = wordsToFind(item)
  const found = placesIn(toFind, words)
  const missed = toFind.filter((_word, place) => !found.includes(place))
  return [...found.map((place) => place >= 0), ...missed.map(() => false)]
}

/** Where each word to find stands: in its marker, or else wherever it is found first. */
function solution(item: AssetContent): number[] {
  const tokens = tokensOf(item).map((token, position) => ({ ...token, position }))
  tokens.sort((one, other) => Number(other.isMarked) - Number(one.isMarked))
  const texts = tokens.map(({ text }) => text)
  return placesIn(texts, wordsToFind(item)).flatMap((place) => tokens[place]?.position ?? [])
}

/** Words to pick out of a passage: the places of the selected ones, in the order in which they were selected. */
export const selectWord: ExerciseRules<number[]> = {
  blank: () => [],
  isAnswered: (_item, selected) => selected.length > 0,
  refusesSilently: true,
  asked: tokensOf,
  verdicts: (item, selected) => verdictsOn(item, textsOf(item, selected)),
  solution,
  /** Of a partly right selection the order counts too, and so does every word too many. */
  partialScore(item, selected) {
    const words = wordsToFind(item)
    const correct = textsOf(item, selected).filter((text, place) => text === words[place]).length
    return { correct, total: Math.max(words.length, selected.length) }
  },
  key: wordsToFind,
  logged: textsOf,
  review: byAttempt((item, ans) => {
    const words = textsIn(ans).map((word) => word.trim())
    const right = verdictsOn(item, words)
    return words.map((word, place) => markedOption(place, word, right[place]))
  }),
}
