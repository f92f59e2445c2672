import type { ExerciseToPlay } from '@/store/screen-parameters'
import { useExerciseSession } from '../session/exercise-session'

export type AssetToPreview = Pick<ExerciseToPlay, 'content'> & Partial<ExerciseToPlay>

/** Copies of these assets, played inside another screen: nothing is written, and nobody else hears of it. */
export function usePreviewSession(assets: AssetToPreview[]) {
  const ExList = assets.map((asset) => ({ asset_uid: '', asset_name: '', ...asset }))
  return useExerciseSession({ ExList }, { isPreview: true })
}
