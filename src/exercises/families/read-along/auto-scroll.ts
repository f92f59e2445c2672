import { onScopeDispose, watch, type Ref } from 'vue'

/** Pixels by which the text moves up at a time, and in one step of that. */
const RUN = 45
const STEP = 1.5

/** Milliseconds between two steps: the lines of a narrow box are over sooner. */
const stepPeriod = (width: number) => (width < 400 ? 20 : width < 800 ? 25 : width < 1200 ? 30 : 50)

/** While the narration plays, the word that is said stays in the upper part of its box, and the next lines in sight. */
export function useAutoScroll(box: Readonly<Ref<HTMLElement | null>>, isPlaying: () => boolean, checkPeriod: number) {
  let timer: ReturnType<typeof setTimeout>
  const checkLater = () => (timer = setTimeout(check, checkPeriod))

  function check() {
    const word = box.value?.querySelector('.speaking')
    if (!box.value || !word) return checkLater()
    const { top, height } = box.value.getBoundingClientRect()
    const isLow = word.getBoundingClientRect().top - top > 0.35 * height
    return isLow ? run(box.value, box.value.scrollTop, STEP) : checkLater()
  }

  function run(element: HTMLElement, from: number, done: number) {
    // Never back: the word itself may have been brought into view meanwhile.
    element.scrollTop = Math.max(element.scrollTop, from + done)
    if (done < RUN) timer = setTimeout(() => run(element, from, done + STEP), stepPeriod(element.clientWidth))
    else checkLater()
  }

  watch(isPlaying, (plays) => (plays ? checkLater() : clearTimeout(timer)))
  onScopeDispose(() => clearTimeout(timer))
}
