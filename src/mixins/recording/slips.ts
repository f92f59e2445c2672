/** Milliseconds. No word is as short, and no two presses of one button are meant that come as fast. */
const SLIP = 500

export const isSlip = (milliseconds: number): boolean => milliseconds < SLIP

/** Tells which presses stand for themselves: a double press is one. */
export function useSinglePresses() {
  let last: { item: number; at: number } | undefined
  return (item = 0): boolean => {
    const at = performance.now()
    if (last?.item === item && isSlip(at - last.at)) return false
    last = { item, at }
    return true
  }
}
