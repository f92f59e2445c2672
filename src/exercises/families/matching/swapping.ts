import { onScopeDispose, shallowRef } from 'vue'
import { isScrolling, SLIP } from '@/components/dragging'

interface Drag {
  from: number
  /** The place that the row was held over last. */
  over: number
  /** How far the row is from its place. */
  x: number
  y: number
}

/**
 * Rows that change places in twos. Nothing else moves while one is dragged, and it does not matter where it is let go.
 * `places` are the elements in which the rows lie.
 */
export function useSwapping(places: () => Element[], swap: (from: number, to: number) => void) {
  const drag = shallowRef<Drag>()
  let stopListening: (() => void) | undefined

  function grab(press: PointerEvent, from: number) {
    if (press.button || !press.isPrimary || isScrolling(press)) return
    const row = press.currentTarget as HTMLElement
    const boxes = () => places().map((place) => place.getBoundingClientRect())
    const topAtPress = boxes()[from]?.top ?? 0

    function move({ pointerId, clientX, clientY }: PointerEvent) {
      const [x, y] = [clientX - press.clientX, clientY - press.clientY]
      if (pointerId !== press.pointerId || (!drag.value && Math.hypot(x, y) < SLIP)) return
      // The end of a drag is no click on a button of the row.
      row.setPointerCapture(pointerId)
      const under = boxes().findIndex(
        ({ left, right, top, bottom }) => clientX >= left && clientX <= right && clientY >= top && clientY <= bottom,
      )
      places()[under]?.scrollIntoView({ block: 'nearest' })
      const scrolled = topAtPress - (boxes()[from]?.top ?? 0)
      drag.value = { from, over: under < 0 ? (drag.value?.over ?? from) : under, x, y: y + scrolled }
    }

    function release({ type, pointerId }: PointerEvent) {
      if (pointerId !== press.pointerId) return
      const over = drag.value?.over ?? from
      stopListening?.()
      if (type === 'pointerup' && over !== from) swap(from, over)
    }

    stopListening?.()
    const listeners = [
      ['pointermove', move],
      ['pointerup', release],
      ['pointercancel', release],
    ] as const
    for (const [event, listener] of listeners) window.addEventListener(event, listener)
    stopListening = () => {
      drag.value = undefined
      for (const [event, listener] of listeners) window.removeEventListener(event, listener)
    }
  }
  onScopeDispose(() => stopListening?.())

  return { drag, grab }
}
