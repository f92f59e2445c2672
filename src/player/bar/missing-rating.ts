/** The questions to learners who go on without having rated all that they said or wrote. */
export const SKIP_QUESTIONS = {
  'Skip Evaluation': 'Do you want to skip self evaluation ?',
  'Skip Remaining Evaluation': 'Do you want to skip remaining options evaluation ?',
}
export type SkipQuestion = keyof typeof SKIP_QUESTIONS

/** The next question, given the stars by row and the questions to which the learner has said yes. */
export function missingRating(
  stars: (number | null)[],
  rows: number,
  agreed: SkipQuestion[],
): SkipQuestion | undefined {
  if (!stars.length && !agreed.includes('Skip Evaluation')) return 'Skip Evaluation'
  const isComplete = stars.filter(Boolean).length === rows
  return isComplete || agreed.includes('Skip Remaining Evaluation') ? undefined : 'Skip Remaining Evaluation'
}
