import type { AssetContent } from '@records/content/asset-content'

/** What a row is made of, from left to right. A text is shown as it stands. */
export type ReviewPiece =
  | string
  | { bold: string }
  /** Written in an editor. */
  | { markup: string }
  /** A text, parted where the learner broke it. */
  | { syllables: string[] }
  /** A sound of the course. */
  | { sound: string }
  /** A recording of the learner. */
  | { upload: string }
  /** The teacher's rating, as the record keeps it. */
  | { rating: unknown }
  | { isRight: boolean }

export interface ReviewRow {
  label?: string
  pieces: ReviewPiece[]
}

/** As a rule one attempt. */
export interface ReviewList {
  heading: string
  rows: ReviewRow[]
}

/** What a record keeps of an exercise. It was written by a learner's browser, perhaps long ago: trust no shape. */
export interface PastWork {
  /** `ans` of every entry. */
  answers: unknown[]
  /** The teacher's, one for each row. */
  ratings: unknown[]
}

export type Review = (item: AssetContent, past: PastWork) => ReviewList[]

export const NOT_ATTEMPTED = 'Not Attempted'

export const listIn = (stored: unknown): unknown[] => (Array.isArray(stored) ? stored : [])

export const fieldsIn = (stored: unknown): Record<string, unknown> => ({ ...(stored as object) })

export const textIn = (stored: unknown): string =>
  typeof stored === 'string' || typeof stored === 'number' || typeof stored === 'boolean' ? String(stored) : ''

export const textsIn = (stored: unknown): string[] => listIn(stored).map(textIn)

/** The row of the option in this position, from 0. */
export const option = (position: number, ...pieces: ReviewPiece[]): ReviewRow => ({
  label: `Option ${position + 1}`,
  pieces,
})

/** An option with its text and its mark. */
export const markedOption = (position: number, text: string, isRight = false) => option(position, text, { isRight })

/** A learner's recording, where there is one. */
export const recorded = (upload: unknown): ReviewPiece => (textIn(upload) ? { upload: textIn(upload) } : NOT_ATTEMPTED)

/** Every attempt in turn, with the rows of its answer. */
export function byAttempt(rowsOf: (item: AssetContent, ans: unknown, ratings: unknown[]) => ReviewRow[]): Review {
  return (item, { answers, ratings }) =>
    answers.map((ans, place) => ({ heading: `Attempt : ${place + 1}`, rows: rowsOf(item, ans, ratings) }))
}

/** What people evaluate: one attempt, whose rows end with the teacher's rating and have no mark. */
export function byRating(piecesOf: (given: unknown) => ReviewPiece[]): Review {
  const review = byAttempt((_item, ans, ratings) =>
    listIn(ans).map((entry, position) =>
      option(position, ...piecesOf(listIn(entry)[0]), { rating: ratings[position] }),
    ),
  )
  return (item, past) => review(item, past).slice(0, 1)
}

/** For the types whose answers are not listed. */
export const noReview: Review = () => []
