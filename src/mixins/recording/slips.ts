import type { Recording } from './microphone'

/** Milliseconds. No word is as short, and no two presses of one button are meant that come as fast. */
const SLIP = 500

export const isSlip = (milliseconds: number): boolean => milliseconds < SLIP

/** Ends a recording. One that was begun by a slip takes the place of nothing said before: then there is no file. */
export function finishRecording(recording: Recording, hasEarlier: boolean): Promise<Blob> | undefined {
  const isKept = !hasEarlier || !isSlip(recording.milliseconds())
  const file = recording.stop()
  return isKept ? file : undefined
}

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
