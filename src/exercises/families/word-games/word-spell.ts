import type { AssetContent, Flag } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { Unusable } from '@/api/refusals'
import { fetchedOf, nothingToSubmit, rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, textIn } from '@/exercises/review/review'
import { fetchWordGroup, type WordTile, type WordTileGroup } from '@/exercises/widgets/game/word-tiles'
import { shuffled } from '@/exercises/widgets/shuffled'

type Switch = 'show_groups' | 'play_audio' | 'hint' | 'allow_incorrect' | 'change_on_success' | 'shuffle_words'
type Stored = { source_groups?: { title?: string; words?: string[] }[] } & { [Name in Switch]?: Flag }

export interface WordScore {
  word: string
  score: number
}

const storedOf = (item: AssetContent): Stored => rowsOf<Stored>(item)[0] ?? {}

export function settingsOf(item: AssetContent) {
  const stored = storedOf(item)
  return {
    showsGroups: isOn(stored.show_groups),
    playsSound: isOn(stored.play_audio, [1, '1', true]),
    hintsShortWords: isOn(stored.hint),
    /** A slot takes only its own letter. */
    isStrict: isOn(stored.allow_incorrect, [0, '0', false, '']),
    checksAtOnce: isOn(stored.change_on_success),
    shuffles: isOn(stored.shuffle_words),
  }
}

async function fetchGroups(item: AssetContent): Promise<WordTileGroup[]> {
  const stored = storedOf(item).source_groups ?? []
  const groups = await Promise.all(stored.map(({ title, words }) => fetchWordGroup(title, words)))
  const playable = groups.filter(({ words }) => words.length)
  if (!playable.length) throw new Unusable('There is no word to spell')
  return playable
}

export const groupsOf = fetchedOf<WordTileGroup[]>
export const wordsOf = (item: AssetContent) => groupsOf(item).flatMap(({ words }) => words)

/** Group by group. Shuffled, a group still begins with its first word, and no word is drawn that was shown before. */
export function playOrder(groups: WordTileGroup[], shuffles: boolean): WordTile[] {
  const order: WordTile[] = []
  for (const { words } of groups) {
    order.push(...words.slice(0, 1))
    for (const tile of shuffles ? shuffled(words.slice(1)) : words.slice(1)) {
      if (!shuffles || !order.some(({ uid }) => uid === tile.uid)) order.push(tile)
    }
  }
  return order
}

/** What each slot shows while it is empty: the longer the word, the more help. */
export function hintsFor(letters: string[], hintsShortWords: boolean): string[] {
  const { length } = letters
  const ends = length >= 7 || hintsShortWords ? [0, length - 1] : []
  const helped = length >= 10 ? [...ends, 3, length - 3] : ends
  return letters.map((letter, slot) => (helped.includes(slot) ? letter : ''))
}

/** A word found at the first try counts in full, with every wrong try one share less. */
export const wordScore = (wrongTries: number, tries: number): number => (tries - wrongTries) / tries

type Answer = { userans: WordScore[]; score: string }[]

export function answerOf(userans: WordScore[]): Answer {
  return [{ userans, score: (userans.reduce((sum, { score }) => sum + score, 0) / userans.length).toFixed(2) }]
}

/** Words are spelled with letter tiles, one after another, each with its own tries. */
export const wordSpell: ExerciseRules<Answer> = {
  ...nothingToSubmit,
  prepare: fetchGroups,
  isSelfPaced: () => true,
  outcome(item, [game], { duration }) {
    const score = Number(game?.score)
    const actualAnswer = wordsOf(item).map(({ word }) => word)
    return { userAnswer: [{ ans: game?.userans, duration, score }], actualAnswer, genericScore: score }
  },
  review: byAttempt((_item, ans) =>
    listIn(ans).map((entry) => {
      const { word, score } = fieldsIn(entry)
      return { pieces: [`${textIn(word)} : ${(Number(score) || 0).toFixed(2)}`] }
    }),
  ),
}
