import type { AssetContent, Media } from '@records/content/asset-content'
import { presentMedia } from '@/components/media/present-media'
import { nothingToSubmit, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, markedOption } from '@/exercises/review/review'
import { shuffled } from '@/exercises/widgets/shuffled'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export interface Entry {
  text?: string
  media?: Media
  answer?: unknown[]
  example?: Entry
}

/** Entries in the same position belong together. */
export function sidesOf(item: AssetContent) {
  const { sideA = [], sideB = [] } = (item.content.epage.options.content ?? {}) as { sideA?: Entry[]; sideB?: Entry[] }
  return { sideA, sideB }
}

export const textOf = (entry?: Entry): string => unescapeUnicode(entry?.text).trim()

export const isShown = (entry?: Entry): boolean => Boolean(textOf(entry) || presentMedia(entry?.media).length)

/** Line by line. An entry of side A with nothing to show keeps its line, and leaves it empty. */
export function linesOf(item: AssetContent, order = keyOrder(item)) {
  const { sideA, sideB } = sidesOf(item)
  return Array.from({ length: Math.max(sideA.length, sideB.length) }, (_line, place) => {
    const position = order[place] ?? -1
    return { prompt: isShown(sideA[place]) ? sideA[place] : undefined, position, partner: sideB[position] }
  })
}

const keyOrder = (item: AssetContent): number[] => [...sidesOf(item).sideB.keys()]

/** All by which a learner can tell an entry from another. */
const faceOf = (entry: Entry) =>
  JSON.stringify([textOf(entry), entry.media?.image || '', entry.media?.audio || '', entry.media?.video || ''])

/** The lines that count: those with a prompt for which side B has a partner. */
function judged(item: AssetContent, order: number[]) {
  const { sideB } = sidesOf(item)
  return linesOf(item, order).flatMap(({ prompt, partner }, place) => {
    const wanted = sideB[place]
    return prompt && wanted ? { partner, isRight: partner !== undefined && faceOf(partner) === faceOf(wanted) } : []
  })
}

/** Side B is shuffled, and its rows are swapped until each faces its prompt. The answer is their authored positions. */
export const match: ExerciseRules<number[]> = {
  blank: () => [],
  opening: (item) => shuffled(keyOrder(item)),
  isAnswered: (_item, order) => order.length > 0,
  refusesSilently: true,
  canSubmit: unlessPresentation,
  asked: (item) => judged(item, keyOrder(item)),
  verdicts: (item, order) => judged(item, order).map(({ isRight }) => isRight),
  solution: keyOrder,
  key: (item) =>
    sidesOf(item)
      .sideA.filter(isShown)
      .map(({ answer }) => answer?.[0]),
  review: byAttempt((item, ans) => {
    const order = listIn(ans).map(Number)
    if (!order.length) return []
    return judged(item, order).map(({ partner, isRight }, row) => markedOption(row, textOf(partner), isRight))
  }),
}

/** The pairs as they belong together, to be looked at one by one. */
export const objectPair: ExerciseRules = nothingToSubmit
