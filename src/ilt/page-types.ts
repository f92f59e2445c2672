import type { ExerciseType } from '@/exercises/contract/exercise-type'

/** Instructor-led pages and their groups. They may show exercises, and so stand in a table above theirs. */
export const pageTypes: ExerciseType[] = []
