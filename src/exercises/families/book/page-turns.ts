import { computed, onScopeDispose, ref } from 'vue'

/**
 * Where a book of so many entries is open, and its turns. `current` is the page on show or, of a spread, the right one:
 * 0 beside nothing for the cover, and one past the end beside the back cover.
 */
export function usePageTurns(length: number, isDouble: boolean, onTurn: () => void, openAt = 0) {
  const step = isDouble ? 2 : 1
  const last = isDouble ? length : length - 1
  const viewOf = (page: number) => Math.min(Math.max(Math.ceil(page / step) * step, 0), last)

  const current = ref(viewOf(openAt))
  const wentBack = ref(false)
  /** A Go To is under way. */
  const goToDisable = ref(false)
  let nextTurn: ReturnType<typeof setTimeout>

  function turn(direction: number) {
    const next = viewOf(current.value + direction * step)
    if (next === current.value) return
    onTurn()
    wentBack.value = direction < 0
    current.value = next
  }

  /** Leafs through to a page, from wherever the reader turns to meanwhile. */
  function gotoPage(page: number) {
    goToDisable.value = viewOf(page) !== current.value
    if (!goToDisable.value) return
    nextTurn = setTimeout(
      () => {
        turn(Math.sign(viewOf(page) - current.value))
        gotoPage(page)
      },
      isDouble ? 500 : 300,
    )
  }
  onScopeDispose(() => clearTimeout(nextTurn))

  const isOpen = (page: number) => viewOf(page) === current.value
  const isAtEnd = computed(() => current.value === last)
  /** Of a spread, the right page counts when the reader goes on, the left one at the beginning and on the way back. */
  const reached = computed(() =>
    isDouble && (wentBack.value || current.value === 2) ? Math.max(current.value - 1, 0) : current.value,
  )

  return { current, goToDisable, isAtEnd, reached, isOpen, turn, gotoPage }
}
