import type { AssetContent, Media } from '@records/asset-content'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, type ExerciseRules } from '../contract'
import { piecesOf, withoutMarkup } from '../gaps/gap-text'

interface Passage {
  text: string
  /** The marked phrases: the marker's id and the phrase. */
  answer: [marker: string, phrase: string][]
  media: Media
  /** More to hear once the key is shown. */
  showmedia?: Media
}

export const passagesOf = rowsOf<Passage>

const WORD_OR_SIGN = /[\p{L}\p{M}\p{N}_$%&'’-]+|[^\s\p{L}\p{M}\p{N}_]+/gu

/** The words and signs of the passage, each of which can be selected; only the first item is played. */
export function tokensOf(item: AssetContent): { text: string; isKey: boolean }[] {
  return piecesOf(passagesOf(item)[0]?.text ?? '').flatMap(({ text, list }) =>
    (withoutMarkup(text).match(WORD_OR_SIGN) ?? []).map((token) => ({ text: token, isKey: list !== undefined })),
  )
}

/** The words to find, one by one: a phrase is selected word by word. */
const wordsToFind = (item: AssetContent) =>
  passagesOf(item).flatMap(({ answer }) => answer.flatMap(([, phrase]) => unescapeUnicode(phrase).trim().split(/\s+/)))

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
