/** What one to five stars are called in records. */
const WORDS = ['', 'poor', 'belowaverage', 'average', 'good', 'perfect']

/** A row without stars has no word. */
export function ratingWords(stars: (number | null)[]): string[] {
  return stars.map((count) => WORDS[count ?? 0] ?? '')
}

/** The mean of the ratings from 0 to 1, with two decimals. */
export function ratingScore(words: string[]): number {
  const points = words.reduce((sum, word) => sum + Math.max(0, WORDS.indexOf(word)), 0)
  return words.length ? Number((points / 5 / words.length).toFixed(2)) : 0
}
