import { nothingToSubmit, type ExerciseRules } from '@/exercises/contract/contract'
import { fetchGroups } from './titled-words'

/** Words to look at, to hear and to say, one at a time. */
export const showcase: ExerciseRules = { ...nothingToSubmit, prepare: fetchGroups }
