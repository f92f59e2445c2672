import { ref, watch } from 'vue'

/** For what may be longer than its room: whether it is, and a press that leads on and, from the end, back to the top. */
export function useScrollOn(room: () => HTMLElement | null | undefined) {
  const isLong = ref(false)

  watch(
    room,
    (element, _before, onGone) => {
      if (!element) return
      const sizes = new ResizeObserver(() => (isLong.value = element.scrollHeight > element.clientHeight + 4))
      const observe = () => [element, ...element.children].forEach((part) => sizes.observe(part))
      const contents = new MutationObserver(observe)
      contents.observe(element, { childList: true })
      observe()
      onGone(() => [sizes, contents].forEach((observer) => observer.disconnect()))
    },
    { immediate: true },
  )

  function scrollOn() {
    const element = room()
    if (!element) return
    const { scrollTop, clientHeight, scrollHeight } = element
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 4
    element.scrollTo({ top: isAtEnd ? 0 : scrollTop + clientHeight * 0.8, behavior: 'smooth' })
  }

  return { isLong, scrollOn }
}
