import { useExercisesInPlay } from './exercises-in-play'
import { useWayOut } from './way-out'

export type ExerciseSession = ReturnType<typeof useExerciseSession>

/** The exercises in play at one place, and the one way off the one that is on screen. */
export function useExerciseSession(...given: Parameters<typeof useExercisesInPlay>) {
  const inPlay = useExercisesInPlay(...given)
  const leave = useWayOut(inPlay)
  inPlay.bus.on('gettoasset-from-footer', async (number) => {
    if (number - 1 !== inPlay.exCounter && (await leave('away'))) inPlay.gotoAsset(number - 1)
  })
  return Object.assign(inPlay, { leave })
}
