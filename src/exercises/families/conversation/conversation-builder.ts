import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, markedOption, textIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export interface Reply {
  /** "" in a slot that the author left empty. */
  text?: string
  answer?: unknown
}

interface Line {
  text?: string
  media?: Media
  answer?: Reply[] | ''
  /** Why a reply fits or not, told after the check. */
  reason?: { onCorrect?: string; onInCorrect?: string }
}

/** The lines of a conversation, without the empty ones. A line that offers replies is a turn, and has its number. */
export function linesOf(item: AssetContent): (Line & { replies: Reply[]; turn?: number })[] {
  let turns = 0
  return rowsOf<Line | null>(item).flatMap((line) => {
    const replies = (line?.answer || []).filter(({ text }) => unescapeUnicode(text) !== '')
    if (replies.length) return { ...line, replies, turn: turns++ }
    return line?.text ? { ...line, replies } : []
  })
}

const turnsOf = (item: AssetContent) => linesOf(item).filter(({ turn }) => turn !== undefined)

const fits = (reply?: Reply | null) => isOn(reply?.answer)

/** A conversation, reply by reply: the replies chosen so far, in the order of the turns. */
export const conversationBuilder: ExerciseRules<Reply[]> = {
  blank: () => [],
  isAnswered: (_item, replies) => replies.length > 0,
  refusesSilently: true,
  canSubmit: (item) => turnsOf(item).length > 0,
  verdicts: (item, replies) => turnsOf(item).map((_turn, position) => fits(replies[position])),
  solution: (item) => turnsOf(item).flatMap(({ replies }) => replies.find(fits) ?? []),
  review: byAttempt((_item, ans) =>
    (listIn(ans) as (Reply | null)[]).map((reply, position) =>
      markedOption(position, unescapeUnicode(textIn(reply?.text)), fits(reply)),
    ),
  ),
  checkEvent: 'check-answer-attempt-again',
}
