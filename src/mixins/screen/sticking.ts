import type { ObjectDirective } from 'vue'

/** The part of what can be seen that may stick to one of its edges. */
const MOST = 0.4

const scrolls = (element: Element) =>
  element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY)

/**
 * Tells an element's height and that of the room in which it scrolls, at once and whenever one of them changes. There is
 * no end to the room where all of it is in sight. Answers how to stop.
 */
export function watchRoom(element: HTMLElement, tell: (height: number, room: number) => void): () => void {
  const around: Element[] = []
  for (let outer = element.parentElement; outer; outer = outer.parentElement) around.push(outer)
  // Another one scrolls when a phone is laid on its side.
  const sizes = new ResizeObserver(() => tell(element.offsetHeight, around.find(scrolls)?.clientHeight ?? Infinity))
  for (const observed of [element, ...around]) sizes.observe(observed)
  return () => sizes.disconnect()
}

const endings = new WeakMap<HTMLElement, () => void>()

/**
 * For what sticks to an edge, so that it never hides what is needed: of a high element only a part stays in sight, and its
 * style lets the rest lie beyond the edge, as in `top: var(--beyond, 0px)`.
 */
export const vSticking: ObjectDirective<HTMLElement> = {
  mounted(element) {
    const end = watchRoom(element, (height, room) =>
      element.style.setProperty('--beyond', `${Math.min(0, Math.floor(room * MOST) - height)}px`),
    )
    endings.set(element, end)
  },
  unmounted: (element) => endings.get(element)?.(),
}
