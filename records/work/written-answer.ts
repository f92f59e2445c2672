/** All the markup that a learner's writing may hold: these tags, without attributes. */
export const WRITTEN_TAGS = ['b', 'strong', 'i', 'em', 'u', 'div', 'p', 'br', 'ul', 'ol', 'li']

/** What a learner answers to one item of a note box. */
export interface WrittenAnswer {
  /** Markup. */
  text1?: string
  /** Upload id. */
  recording?: string
}

const otherTag = new RegExp(`<(?!/?(${WRITTEN_TAGS.join('|')})>)`, 'g')

/** A record's outcome in whose writing any other markup has become plain text. */
export function withHarmlessWriting(outcome: unknown): unknown {
  return JSON.parse(JSON.stringify(outcome), (field, value: unknown) =>
    field === 'text1' && typeof value === 'string' ? value.replace(otherTag, '&lt;') : value,
  )
}
