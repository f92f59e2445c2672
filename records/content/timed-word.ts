/** A word of a narrated text. A "<p>" in it ends a paragraph, or a speaker's turn. */
export interface TimedWord {
  word?: string
  /** Both in seconds. */
  begin: number | string
  duration: number | string
  /** Who says it in a conversation, from 0. Not every word of a turn has it. */
  member?: number | string | null
}

/** A text with the sound in which it is read aloud. */
export interface Narration {
  media?: { audio?: string }
  words?: TimedWord[]
  /** The speakers of a conversation. */
  members?: { image?: string }[]
}
