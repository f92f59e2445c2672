import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { byAttempt, listIn, markedOption, NOT_ATTEMPTED, textsIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { piecesOf } from './gap-text'

interface Alternative {
  value: string
  /** False for a wrong word that is offered beside the right ones. */
  status: boolean
}

interface GapItem {
  text: string
  /** The alternatives of each gap; an empty list belongs to no gap, and an item without gaps may have no lists. */
  answer?: Alternative[][] | ''
  media?: Media
}

/** What stands in each gap of each item; "" = nothing yet. */
export type GapAnswer = string[][]

export const itemsOf = rowsOf<GapItem>

/** What an alternative says; its escapes may be escaped once more. */
export const wordOf = ({ value }: Alternative): string => unescapeUnicode(unescapeUnicode(value)).trim()

/** The texts that fill a gap rightly. */
export function accepted(alternatives: Alternative[]): string[] {
  return alternatives.filter(({ status }) => status === true).map(wordOf)
}

export const gapsOf = (item: GapItem) => (item.answer || []).filter((alternatives) => alternatives.length > 0)

/** An item as it is shown: its text, and the numbers of the gaps that its markers stand for. */
export function shownPieces(item: GapItem): ({ text: string } | { gap: number })[] {
  const gaps = gapsOf(item)
  return piecesOf(item.text).map((piece) => {
    if (piece.list === undefined) return piece
    const gap = gaps.indexOf((item.answer || [])[piece.list] ?? [])
    return gap < 0 ? { text: piece.text } : { gap }
  })
}

/** The alternatives of the gaps that are there to be filled. */
export const shownGaps = (item: AssetContent): Alternative[][] =>
  itemsOf(item).flatMap((row) =>
    shownPieces(row).flatMap((piece) => ('gap' in piece ? [gapsOf(row)[piece.gap] ?? []] : [])),
  )

/** The rules of all exercises with gaps; they differ in when a text is the same as an accepted one. */
export function gapRules(isSame: (item: AssetContent, given: string, right: string) => boolean) {
  /** Right and wrong gaps, item by item. */
  const verdictsByItem = (item: AssetContent, answer: GapAnswer) =>
    itemsOf(item).map((row, position) =>
      gapsOf(row).map((alternatives, gap) =>
        accepted(alternatives).some((right) => isSame(item, answer[position]?.[gap] ?? '', right)),
      ),
    )

  return {
    blank: (item) => itemsOf(item).map((row) => gapsOf(row).map(() => '')),
    isAnswered: (_item, answer) => answer.flat().some((text) => text.trim() !== ''),
    canSubmit: (item) => unlessPresentation(item) && itemsOf(item).flatMap(gapsOf).length > 0,
    asked: shownGaps,
    verdicts: (item, answer) => verdictsByItem(item, answer).flat(),
    solution: (item) => itemsOf(item).map((row) => gapsOf(row).map((alternatives) => accepted(alternatives)[0] ?? '')),
    /** In each item, the gaps up to the first wrong one count. */
    partialScore(item, answer) {
      const items = verdictsByItem(item, answer)
      const firstWrong = items.map((gaps) => (gaps.includes(false) ? gaps.indexOf(false) : gaps.length))
      return { correct: firstWrong.reduce((sum, count) => sum + count, 0), total: items.flat().length }
    },
    key: (item) => itemsOf(item).map((row) => gapsOf(row).map(accepted)),
    logged: (_item, answer) => answer.map((gaps) => gaps.map((text) => text.trim())),
    review: byAttempt((item, ans) => {
      const answer = listIn(ans).map(textsIn)
      const isCaseless = isOn(item.content.info.case_sensitive, [0, '0', false, ''])
      const shown = (text = '') => (isCaseless ? text.toLowerCase() : text) || NOT_ATTEMPTED
      return verdictsByItem(item, answer).map((gaps, position) => {
        const texts = gaps.map((_verdict, gap) => shown(answer[position]?.[gap]))
        return markedOption(position, texts.join(', '), gaps.every(Boolean))
      })
    }),
  } satisfies ExerciseRules<GapAnswer>
}
