import type { Hands } from './hands'

type Steps = (hands: Hands) => Promise<void>

type Play =
  /**
   * Answered and submitted: first wrongly, then rightly. What people evaluate cannot be wrong. `score` stands where the
   * wrong try earns more than the second, or where nobody is asked to rate the work.
   */
  | { right: Steps; wrong?: Steps; score?: number }
  /**
   * A game, a page without Submit, or an answer that gets stars: played until Next is offered, with the score that its
   * record then has.
   */
  | { alone: Steps; score: number | null }

/** How an exercise is played. `isUnlisted`: a review shows its key, and no attempts. */
export type Recipe = Play & { isUnlisted?: true }

/** The recipes of one family, by the names of its demo assets. */
export type Recipes = Record<string, Recipe>
