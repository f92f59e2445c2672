import { watch } from 'vue'
import { phoneBridge } from '@/api/phone-bridge'
import type { Layout } from '@/exercises/contract/contract'
import type { ExerciseSession } from '../session/exercise-session'

const WIDE: Layout[] = ['page', 'media', 'group']

/** In the phone app, pages and films lie on their side; anything else turns upright, and may then be turned freely. */
export function useOrientationLock(session: ExerciseSession): void {
  watch(
    () => session.exCounter,
    (_index, _before, onLeft) => {
      const isWide = WIDE.includes(session.layout)
      phoneBridge?.lockOrientation(isWide ? 'landscape' : 'portrait')
      if (isWide) onLeft(() => phoneBridge?.unlockOrientation())
      else phoneBridge?.unlockOrientation()
    },
    { immediate: true },
  )
}
