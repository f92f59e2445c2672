/** One to five stars: what records call them, and what people read. */
export const RATINGS = [
  { value: 'poor', label: 'Poor' },
  { value: 'belowaverage', label: 'Below Average' },
  { value: 'average', label: 'Average' },
  { value: 'good', label: 'Good' },
  { value: 'perfect', label: 'Perfect' },
]

const WORDS = ['', ...RATINGS.map(({ value }) => value)]

/** A row without stars has no word. */
export function ratingWords(stars: (number | null)[]): string[] {
  return stars.map((count) => WORDS[count ?? 0] ?? '')
}

const starsOf = (word: unknown) => RATINGS.findIndex(({ value }) => value === word) + 1

/** From 0.2 for "poor" to 1; 0 for no rating. */
export const scoreOfRating = (word: unknown): number => starsOf(word) / 5

/** The mean of the ratings from 0 to 1, with two decimals. */
export function ratingScore(words: string[]): number {
  const points = words.reduce((sum, word) => sum + starsOf(word), 0)
  return words.length ? Number((points / 5 / words.length).toFixed(2)) : 0
}
