import { onScopeDispose, ref } from 'vue'
import { errorCode } from '@/api/refusals'
import { app } from '@/api/server-client'
import { countMedia } from '@/api/server-state'
import { whenAnswered } from './screen/when-answered'

const COUNT_EVERY = 5_000

/** The server's copy of a product's media, with its progress. The copy goes on when the screen is left; the counting ends. */
export function useMediaCopy() {
  const percentage = ref(0)
  let stop = () => {}
  onScopeDispose(() => stop())

  /** Ends when every file is there, and fails with the server's reason when the copy stops. */
  async function copyMedia(): Promise<void> {
    let isRunning = true
    const countProgress = () =>
      whenAnswered(countMedia(), ({ present, all }) => {
        if (isRunning && all) percentage.value = (100 * present) / all
      })
    const timer = setInterval(countProgress, COUNT_EVERY)
    stop = () => {
      isRunning = false
      clearInterval(timer)
    }
    void countProgress()
    try {
      await app.service('load-media-from-live').find()
    } catch (error) {
      const isNothingMissing = errorCode(error) === 401
      if (!isNothingMissing) throw error
    } finally {
      stop()
    }
    percentage.value = 100
  }

  return { percentage, copyMedia }
}
