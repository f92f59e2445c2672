import type { AssetContent } from '@records/content/asset-content'
import { clockSeconds } from '@records/durations'

/** The milliseconds that an item allows; 0 where it names no time, and the game has no limit. */
export const timeAllowed = (item: AssetContent): number => clockSeconds(item.content.info.duration) * 1000
