import type { AssetContent } from '@records/content/asset-content'

/** The milliseconds that an item's "mm:ss" allows; 0 where it says no such thing, and the game has no limit. */
export function timeAllowed(item: AssetContent): number {
  const [, minutes = 0, seconds = 0] = /^\s*(\d+)\s*:\s*(\d+)/.exec(String(item.content.info.duration)) ?? []
  return (60 * Number(minutes) + Number(seconds)) * 1000
}
