import type { TimedWord } from '@records/content/timed-word'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export interface PassageWord {
  /** Its place in the whole text. */
  index: number
  markup: string
  /** Seconds; NaN where the content has no number. */
  begin: number
  dur: number
}

/** A paragraph, or what one speaker says at a time. */
export interface PassageLine {
  member?: number
  words: PassageWord[]
}

/** In a chat, a line also ends where somebody else speaks, and words lose their markup. */
export function linesOf(words: TimedWord[] = [], isChat = false): PassageLine[] {
  const lines: PassageLine[] = []
  let open: PassageLine | undefined
  for (const [index, { word, begin, duration, member }] of words.entries()) {
    const text = unescapeUnicode(word)
    const speaker = isChat && (member || member === 0) ? Number(member) : undefined
    if (!open || (speaker !== undefined && speaker !== (open.member ?? speaker))) lines.push((open = { words: [] }))
    open.member ??= speaker
    const markup = text.replace(isChat ? /<[^>]*>/g : /<\/?p>/g, '').trim()
    open.words.push({ index, markup, begin: parseFloat(`${begin}`), dur: parseFloat(`${duration}`) })
    if (text.includes('<p>')) open = undefined
  }
  return lines
}

/** The word that is being said at this second, or else the one that comes next. */
export const getCurrentWord = (words: PassageWord[], time: number): PassageWord | undefined =>
  words.find(({ begin, dur }) => time < begin || time < begin + dur)
