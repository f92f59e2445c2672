import type { Hands } from './hands'

type Steps = (hands: Hands) => Promise<void>

/** How an exercise is played. */
export type Recipe =
  /** Answered and submitted: first wrongly, then rightly. What people evaluate cannot be wrong. */
  | { right: Steps; wrong?: Steps }
  /** A game, or a page without Submit: played until Next is offered, with the score that its record then has. */
  | { alone: Steps; score: number | null }

/** The recipes of one family, by the names of its demo assets. */
export type Recipes = Record<string, Recipe>
