import type { AssetContent } from '@records/asset-content'
import { fetchedOf, rowsOf } from '@/exercises/contract/contract'
import { fetchWordTiles, type WordTile } from '@/exercises/widgets/game/word-tiles'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export interface StoredGroup {
  text?: string
  words?: string[]
}

export interface TitledWords {
  title: string
  words: WordTile[]
}

export const fetchGroup = async ({ text, words }: StoredGroup): Promise<TitledWords> => ({
  title: unescapeUnicode(text),
  words: await fetchWordTiles(words),
})

export async function fetchGroups(item: AssetContent): Promise<TitledWords[]> {
  const groups = await Promise.all(rowsOf<StoredGroup>(item).map(fetchGroup))
  if (!groups.some(({ words }) => words.length)) throw new Error('None of the words is known')
  return groups
}

/** What `fetchGroups` brought. */
export const groupsOf = fetchedOf<TitledWords[]>

export const textOf = ({ word }: WordTile): string => word
