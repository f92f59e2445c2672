import type { WordEntry, WordSense } from '@records/content/word-entry'
import { sensesOf } from '@records/content/word-senses'
import { app } from '@/api/server-client'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** A word of the dictionary as the games show it. */
export interface WordTile {
  /** In capitals. */
  word: string
  uid: string
  /** File names below `words_media`. */
  media: WordSense['media']
}

export interface WordTileGroup {
  title: string
  words: WordTile[]
}

const tileOf = (entry: WordEntry): WordTile => ({
  uid: entry.uid,
  word: entry.word_phrase.toUpperCase(),
  media: sensesOf(entry)[0]?.media ?? {},
})

/** In the order asked for; a word that the server does not know is left out. */
export async function fetchWordTiles(word_uids: string[] = []): Promise<WordTile[]> {
  return word_uids.length ? (await app.service('get-words').find({ query: { word_uids } })).map(tileOf) : []
}

export const fetchWordGroup = async (title?: string, word_uids?: string[]): Promise<WordTileGroup> => ({
  title: unescapeUnicode(title),
  words: (await fetchWordTiles(word_uids)).filter(({ word }) => word),
})
