import type { AssetContent } from '@records/content/asset-content'
import { isForGood } from '@/api/refusals'
import { MissingCode } from '@/mixins/screen/late-code'
import { reasonOf } from '@/mixins/screen/notices'
import type { ExerciseToPlay } from '@/store/screen-parameters'
import { exerciseList } from './exercise-list'
import { fetchCodeOf, typeOf } from './type-of'

/** It writes nothing. */
const BEFORE = { assignmentID: '', isLearner: false, isPreview: true, isReview: false }

/**
 * Brings into these exercises what they would fetch on entry, and their code, so that they can be played without the
 * server. One after the other: a class begins its exam at the same moment, and its line may be poor.
 */
export async function fetchAhead(toPlay: ExerciseToPlay[]): Promise<void> {
  const exercises = exerciseList(toPlay)
  for (const exercise of exercises) Object.assign(exercise, await needsOf(exercise))
  toPlay.forEach((given, place) => (given.content = exercises[place] ?? given.content))
  await fetchCodeOf(exercises)
}

async function needsOf(exercise: AssetContent): Promise<Pick<AssetContent, 'fetched' | 'isUnusable'>> {
  const { rules } = typeOf(exercise) ?? {}
  // The log of what is recorded begins when the exercise is seen.
  if (rules?.keepsRecordings) return {}
  try {
    return { fetched: await rules?.prepare?.(exercise, BEFORE) }
  } catch (error) {
    // The page of an exercise that cannot be played says so itself.
    if (isForGood(error)) return { isUnusable: true }
    // Where the server has no word for it, it is told as code that does not come.
    throw reasonOf(error) ? error : new MissingCode(false)
  }
}
