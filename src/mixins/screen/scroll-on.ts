import { ref, watch } from 'vue'

/**
 * For what may be longer than its room: whether it is, whether there is more below, and a press that leads on and, from
 * the end, back to the top.
 */
export function useScrollOn(room: () => HTMLElement | null | undefined) {
  const isLong = ref(false)
  const hasMore = ref(false)

  /** On a phone on its side, the room scrolls together with what stands above it. */
  const scroller = (element: HTMLElement) =>
    (getComputedStyle(element).overflowY === 'visible' && element.parentElement) || element

  function look(element: HTMLElement) {
    const { scrollTop, clientHeight, scrollHeight } = scroller(element)
    isLong.value = scrollHeight > clientHeight + 4
    hasMore.value = scrollTop + clientHeight < scrollHeight - 4
  }

  watch(
    room,
    (element, _before, onGone) => {
      if (!element) return
      const lookAgain = () => look(element)
      const sizes = new ResizeObserver(lookAgain)
      const observe = () => [element, ...element.children].forEach((part) => sizes.observe(part))
      const contents = new MutationObserver(observe)
      contents.observe(element, { childList: true })
      observe()
      element.addEventListener('scroll', lookAgain, { passive: true })
      onGone(() => {
        for (const observer of [sizes, contents]) observer.disconnect()
        element.removeEventListener('scroll', lookAgain)
      })
    },
    { immediate: true },
  )

  function scrollOn() {
    const element = room()
    if (!element) return
    look(element)
    const { scrollTop, clientHeight } = scroller(element)
    scroller(element).scrollTo({ top: hasMore.value ? scrollTop + clientHeight * 0.8 : 0, behavior: 'smooth' })
  }

  return { isLong, hasMore, scrollOn }
}
