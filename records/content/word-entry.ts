import { Type, type Static } from '@feathersjs/typebox'
import { Nullable, stored } from '../stored'

/** File names below `/words_media`; "" for none. */
const WordMedia = Type.Object({
  audio: Type.Optional(Type.String()),
  image: Type.Optional(Type.String()),
  video: Type.Optional(Type.String()),
})

/** One sense of a word: its part of speech, sound and examples. */
export const WordSense = Type.Object({
  pos: Type.String(),
  phoneme: Type.String(),
  cefr_level: Type.String(),
  media: WordMedia,
  items: Type.Array(
    Type.Object({
      title: Type.String(),
      list: Type.Array(Type.Object({ text: Type.String(), subtext: Type.Optional(Type.String()), media: WordMedia })),
    }),
  ),
})
export type WordSense = Static<typeof WordSense>

/** A word of the dictionary. Exercises name words by position, so that none is ever removed. */
export const WordEntry = Type.Object({
  ...stored,
  uid: Type.String(),
  word_phrase: Type.String(),
  content: Nullable(Type.Array(WordSense)),
})
export type WordEntry = Static<typeof WordEntry>
