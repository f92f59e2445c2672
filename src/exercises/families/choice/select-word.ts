import type { AssetContent, Media } from '@records/asset-content'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { piecesOf, withoutMarkup } from '../gaps/gap-text'

interface Passage {
  text: string
  /** The marked phrases: the marker's id and the phrase. */
  answer: [marker: string, phrase: string][]
  media: Media
  /** More to hear once the key is shown. */
  showmedia?: Media
}

/** Only the first passage of an item is played. */
export const passageOf = (item: AssetContent): Passage | undefined => rowsOf<Passage>(item)[0]

const WORD_OR_SIGN = /[\p{L}\p{M}\p{N}_$%&'’-]+|[^\s\p{L}\p{M}\p{N}_]+/gu
const split = (text: string): string[] => text.match(WORD_OR_SIGN) ?? []

export const isWord = (token: string) => /[\p{L}\p{N}]/u.test(token)

/** What has to be found of a phrase: its words one by one, or the signs of one without words. */
function partsToFind(phrase: string): string[] {
  const parts = split(phrase)
  return parts.some(isWord) ? parts.filter(isWord) : parts
}

/** The words and signs of the passage, each of which can be selected. */
export function tokensOf(item: AssetContent): { text: string; isKey: boolean }[] {
  return piecesOf(passageOf(item)?.text ?? '').flatMap(({ text, list }) => {
    const plain = withoutMarkup(text)
    const toFind = list === undefined ? [] : partsToFind(plain)
    return split(plain).map((token) => ({ text: token, isKey: toFind.includes(token) }))
  })
}

const wordsToFind = (item: AssetContent) =>
  passageOf(item)?.answer.flatMap(([, phrase]) => partsToFind(unescapeUnicode(phrase))) ?? []

const textsOf = (item: AssetContent, selected: number[]) => {
  const tokens = tokensOf(item)
  return selected.map((position) => tokens[position]?.text ?? '')
}

/** Words to pick out of a passage: the places of the selected ones, in the order in which they were selected. */
export const selectWord: ExerciseRules<number[]> = {
  blank: () => [],
  isAnswered: (_item, selected) => selected.length > 0,
  refusesSilently: true,
  /** One for every selected word, then a wrong one for every word that was not found. */
  verdicts(item, selected) {
    const left = wordsToFind(item)
    const found = textsOf(item, selected).map((text) => {
      const place = left.indexOf(text)
      if (place >= 0) left.splice(place, 1)
      return place >= 0
    })
    return [...found, ...left.map(() => false)]
  },
  solution: (item) => tokensOf(item).flatMap(({ isKey }, position) => (isKey ? position : [])),
  /** Of a partly right selection the order counts too. */
  partialScore(item, selected) {
    const words = wordsToFind(item)
    const correct = textsOf(item, selected).filter((text, place) => text === words[place]).length
    return { correct, total: words.length }
  },
  key: wordsToFind,
  logged: textsOf,
}
