import type { AssetContent, Media } from '@records/asset-content'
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

/** The passages, each cut into its text and its phrases. */
export function passagesOf(item: AssetContent): { media?: Media; pieces: (string | Phrase)[] }[] {
  let position = 0
  return rowsOf<Passage>(item).map((passage) => ({
    media: passage.media,
    pieces: piecesOf(passage.text).map(({ text, list }) => {
      if (list === undefined) return text
      const sound = passage.words_audio?.[list] ?? ''
      return {
        position: position++,
        text: withoutMarkup(text),
        sound,
        hasSoundMark: Boolean(sound) && (!passage.audio_icon || isOn(passage.audio_icon[list])),
        meaning: unescapeUnicode(passage.words_meaning?.[list] ?? '')
          .split('|')
          .filter(Boolean),
        meaningSound: passage.meanings_audio?.[list] ?? '',
        color: passage.words_style?.[list]?.color,
      }
    }),
  }))
}

const phrasesOf = (item: AssetContent) =>
  passagesOf(item).flatMap(({ pieces }) => pieces.filter((piece) => typeof piece !== 'string'))

/** Phrases to understand and to say: the upload's id for each, "" until it is recorded. */
export const contextInfo: ExerciseRules<string[]> = {
  blank: (item) => phrasesOf(item).map(() => ''),
  isAnswered: alwaysAnswered,
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  logged: (_item, uploads) => uploads.map((upload) => [upload]),
  review: byRating((upload) => [recorded(upload)]),
}
