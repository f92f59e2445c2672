/** Milliseconds. A hidden tab paints nothing. */
const WAITS_AT_MOST = 250

/** Resolves when what has changed so far is on the screen: a slow phone shows a press before the work that it starts. */
export const afterPaint = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve))
    setTimeout(resolve, WAITS_AT_MOST)
  })
