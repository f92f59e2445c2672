import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { whenAnswered } from './when-answered'

/**
 * Asks at once, and again `pause` milliseconds after each answer, until the screen is left: so a slow server never has
 * two questions of it. After a failure the last answer stays.
 */
export function usePoll<Answer, Before = undefined>(ask: () => Promise<Answer>, pause: number, atFirst?: Before) {
  const latest = shallowRef(atFirst) as ShallowRef<Answer | Before>
  let timer: ReturnType<typeof setTimeout> | undefined
  let isLeft = false

  async function poll() {
    await whenAnswered(ask(), (answer) => (latest.value = answer))
    if (!isLeft) timer = setTimeout(poll, pause)
  }

  onScopeDispose(() => {
    isLeft = true
    clearTimeout(timer)
  })
  void poll()
  return latest
}
