/*
 * Reads texts with their keyed breaks, finds the gaps where a break may go, and compares, toggles
 * and applies breaks. Stored rows pass through `textsOf`, which unescapes the text first, so
 * positions refer to the unescaped text. Every position counts 16-bit units, in the gaps as in the
 * cutting.
 */
import type { AssetContent, Media } from '@records/content/asset-content'
import { rowsOf } from '@/exercises/contract/contract'
import { listIn, type ReviewPiece } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** A break is named by the position of the character before it, counted in 16-bit units. */
export type Breaks = number[]

const storedOf = rowsOf<{ text?: string; answer?: unknown; reason?: { onCorrect?: string }; media?: Media }>

export const breaksIn = (stored: unknown): Breaks => listIn(stored).map(Number)

/**
 * An answer that is no list leaves `key` undefined, which differs from an empty key: the first
 * means nothing to compare with, the second that no break belongs there. `keysOf` turns both into
 * an empty list.
 */
export const textsOf = (item: AssetContent) =>
  storedOf(item).map(({ text, answer, reason, media }) => ({
    text: unescapeUnicode(text),
    key: Array.isArray(answer) ? breaksIn(answer) : undefined,
    reason: unescapeUnicode(reason?.onCorrect),
    media,
  }))

export type TextToBreak = ReturnType<typeof textsOf>[number]

export const keysOf = (item: AssetContent): Breaks[] => textsOf(item).map(({ key }) => key ?? [])

const positionsIn = (text: string) => [...text.split('').keys()]

/** After each word that a space follows. */
export const gapsBetweenWords = (text: string): Breaks =>
  positionsIn(text).filter((position) => text[position] !== ' ' && text[position + 1] === ' ')

/** Between two letters of a word, but not between the two halves of one sign. */
export const gapsBetweenLetters = (text: string): Breaks =>
  positionsIn(text).filter((position) => /^[^ \ud800-\udbff][^ ]$/.test(text.slice(position, position + 2)))

/**
 * Order is ignored, but `chosen` must hold no position twice, which `toggled` ensures.
 */
export const isSame = (chosen: Breaks, key: Breaks = []): boolean =>
  chosen.length === key.length && key.every((position) => chosen.includes(position))

export const toggled = (chosen: Breaks, position: number): Breaks =>
  chosen.includes(position) ? chosen.filter((other) => other !== position) : [...chosen, position]

/**
 * "rabbit" with a break at 2 has starts 0 and 3, giving "rab" and "bit". The last piece has no
 * next start, so `slice` runs to the end.
 */
export function parted(text: string, breaks: Breaks): string[] {
  const starts = [0, ...positionsIn(text).flatMap((position) => (breaks.includes(position) ? position + 1 : []))]
  return starts.map((start, piece) => text.slice(start, starts[piece + 1]))
}

export const reviewed = (text: string, chosen: Breaks, isRight: boolean): ReviewPiece[] => [
  { syllables: parted(text, chosen) },
  { isRight },
]
