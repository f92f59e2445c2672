import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { byRating, recorded } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { alwaysAnswered, rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { piecesOf, withoutMarkup } from '../gaps/gap-text'

/** A passage with marked phrases; the lists hold one entry for each phrase. */
interface Passage {
  text: string
  words_audio?: string[]
  meanings_audio?: string[]
  words_meaning?: string[]
  audio_icon?: unknown[]
  words_style?: { color?: string }[]
  media?: Media
}

export interface Phrase {
  /** Its place among all phrases of the exercise, and in the answer. */
  position: number
  text: string
  sound: string
  hasSoundMark: boolean
  meaning: string[]
  meaningSound: string
  color?: string
}

/**
 * The passages, each cut into its text and its phrases. A phrase's meaning and look are listed under the number in its
 * marker, or by its place in the passage; the file of its own sound always goes by the marker.
 */
export function passagesOf(
  item: AssetContent,
  listedBy: 'marker' | 'place' = 'marker',
): { media?: Media; pieces: (string | Phrase)[] }[] {
  let position = 0
  return rowsOf<Passage>(item).map((passage) => {
    const first = position
    const pieces = piecesOf(passage.text).map(({ text, list }) => {
      if (list === undefined) return text
      const entry = listedBy === 'marker' ? list : position - first
      const sound = (passage.words_audio?.[entry] && passage.words_audio[list]) ?? ''
      const meaningSound = passage.meanings_audio?.[entry] ?? ''
      const isMarked = Boolean(sound) && (!passage.audio_icon || isOn(passage.audio_icon[entry]))
      return {
        position: position++,
        text: withoutMarkup(text),
        sound,
        hasSoundMark: listedBy === 'marker' ? isMarked : Boolean(sound || meaningSound),
        meaning: unescapeUnicode(passage.words_meaning?.[entry] ?? '')
          .split('|')
          .filter(Boolean),
        meaningSound,
        color: passage.words_style?.[entry]?.color,
      }
    })
    return { media: passage.media, pieces }
  })
}

const phrasesOf = (item: AssetContent) =>
  passagesOf(item).flatMap(({ pieces }) => pieces.filter((piece) => typeof piece !== 'string'))

/** Phrases to understand and to say: the upload's id for each, "" until it is recorded. */
export const contextInfo: ExerciseRules<string[]> = {
  blank: (item) => phrasesOf(item).map(() => ''),
  isAnswered: alwaysAnswered,
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  /** Whoever only read and listened leaves no list of blanks. */
  logged: (_item, uploads) => (uploads.some(Boolean) ? uploads.map((upload) => [upload]) : []),
  review: byRating((upload) => [recorded(upload)]),
}
