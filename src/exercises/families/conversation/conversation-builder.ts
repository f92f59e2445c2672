import type { Media } from '@records/asset-content'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'

export interface Reply {
  /** "" in a slot that the author left empty. */
  text: string
  answer: boolean
}

interface Turn {
  text: string
  media: Media
  answer: Reply[]
  /** Why a reply fits or not, told after the check. */
  reason?: { onCorrect?: string; onInCorrect?: string }
}

export const turnsOf = rowsOf<Turn>

/** A conversation, reply by reply: the replies chosen so far, in the order of the turns. */
export const conversationBuilder: ExerciseRules<Reply[]> = {
  blank: () => [],
  isAnswered: (_item, replies) => replies.length > 0,
  refusesSilently: true,
  verdicts: (item, replies) => turnsOf(item).map((_turn, position) => replies[position]?.answer === true),
  solution: (item) => turnsOf(item).flatMap(({ answer }) => answer.find((reply) => reply.answer) ?? []),
  checkEvent: 'check-answer-attempt-again',
}
