/*
 * Turns the word ids stored in an exercise into cards, looked up in the dictionary when the
 * exercise is prepared and read back through `cardsOf`.
 */
import type { WordSense } from '@records/content/word-entry'
import { sensesOf } from '@records/content/word-senses'
import { app } from '@/api/server-client'
import { fetchedOf, nothingToSubmit, rowsOf, type ExerciseRules } from '@/exercises/contract/contract'

interface WordCard {
  word: string
  parts: WordSense[]
}

export const cardsOf = fetchedOf<WordCard[]>

/** Words of the dictionary to look at, hear and repeat. Nothing is asked. */
export const wordCards: ExerciseRules = {
  ...nothingToSubmit,
  async prepare(item): Promise<WordCard[]> {
    const entries = await app.service('get-words').find({ query: { word_uids: rowsOf<string>(item) } })
    // Cards follow the order of the service's reply; nothing here matches them to the ids again.
    return entries.map((entry) => ({ word: entry.word_phrase, parts: sensesOf(entry) }))
  },
  hidesInstruction: true,
  offers: ['refresh'],
}
