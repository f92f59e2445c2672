/*
 * Brings the words of an item's titled groups from the server, and refuses the item when not one
 * of them came back.
 */
import type { AssetContent } from '@records/content/asset-content'
import { Unusable } from '@/api/refusals'
import { fetchedOf, rowsOf } from '@/exercises/contract/contract'
import { fetchWordGroup, type WordTile, type WordTileGroup } from '@/exercises/widgets/game/word-tiles'

export interface StoredGroup {
  text?: string
  words?: string[]
}

export const fetchGroup = ({ text, words }: StoredGroup) => fetchWordGroup(text, words)

export async function fetchGroups(item: AssetContent): Promise<WordTileGroup[]> {
  const groups = await Promise.all(rowsOf<StoredGroup>(item).map(fetchGroup))
  // One known word is enough. An empty group stays in the list, so positions still match the
  // stored rows.
  if (!groups.some(({ words }) => words.length)) throw new Unusable('None of the words is known')
  return groups
}

/** What `fetchGroups` brought. */
export const groupsOf = fetchedOf<WordTileGroup[]>

export const textOf = ({ word }: WordTile): string => word
