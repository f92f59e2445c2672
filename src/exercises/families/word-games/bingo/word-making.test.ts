/*
 * Plays the word game without a component or a server, and checks which words are asked for, how
 * tries are counted and how a game ends. `start` builds a game from one set of letters and returns
 * helpers that lay tiles and submit words as a learner would. Fake timers keep the delayed check
 * from running unless a test lets it.
 */
import type { AssetContent } from '@records/content/asset-content'
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { placed, type LetterTile } from '../letter-board'
import { letterSetOf, playableSet } from './bingo'
import { useWordMaking } from './word-making'

vi.mock('@/api/server-client', () => ({}))
vi.useFakeTimers()
afterEach(() => vi.clearAllTimers())

/**
 * The set ends up with BOOK and OK: the unknown uid is dropped, and "Book" in capitals repeats the
 * dictionary's BOOK. A minimum of 0 counts as none given, so both words are needed.
 */
function start(settings: object = {}, minimum_correct_answer = 0) {
  const from_wordly = [{ word: 'uid-book' }, { uid: 'unknown' }]
  const group = { letters: 'book', correct_words: { from_wordly, others: [{ word: 'ok' }, { word: 'Book' }] } }
  const set = letterSetOf({ ...group, minimum_correct_answer }, [{ uid: 'uid-book', word: 'BOOK', media: {} }])
  const options = { content: [{ number_of_letters: '4', ...settings }] }
  const item: AssetContent = { content: { info: { asset_type_alias: 'BINGO' }, epage: { options } }, fetched: [set] }
  const onEnd = vi.fn()
  // The scope is needed because the game registers a clean-up with `onScopeDispose`. `onEnd` hears
  // only of the submission that ends the game.
  const game = effectScope().run(() => useWordMaking(item, (answer, isOver) => isOver && onEnd(answer))) as ReturnType<
    typeof useWordMaking
  >

  function lay(word: string) {
    // The pool is read anew for every letter, because placing a tile may take it out of the pool.
    for (const [slot, wanted] of [...word].entries()) {
      const tile = game.board.value.pool.find(({ letter }) => letter === wanted) as LetterTile
      game.change(placed(game.board.value, tile, slot))
    }
  }
  function submit(...words: string[]) {
    for (const word of words) {
      lay(word)
      game.checkUserAnswer()
      game.nextWord()
    }
  }
  return { game, onEnd, lay, submit }
}

// With 'true' the pool holds each letter once and tiles stay; with 'false' BOOK loses the B and
// one O that were laid; unset, both O's are there and tiles stay.
test.each([
  ['true', 'BKO'],
  ['false', 'KO'],
  [undefined, 'BKOO'],
])('dont_repeat_letters %s: after B and O the pool holds %s', (dont_repeat_letters, pool) => {
  const { game, lay } = start({ dont_repeat_letters })
  lay('BO')
  const letters = game.board.value.pool.map(({ letter }) => letter)
  expect(letters.sort().join('')).toBe(pool)
})

// KOOK needs two K's, so it is asked for only when tiles can be reused. COOK never is, for want of
// a C. The minimum of 4 shrinks to the number of words left.
test.each([
  ['as many letters as there are slots', {}, ['BOOK']],
  ['shorter words too', { include_less_size_words: 1 }, ['BOOK', 'OK']],
  ['each letter again and again', { dont_repeat_letters: 'true' }, ['BOOK', 'KOOK']],
  ['fewer slots', { number_of_letters: 2 }, ['OK']],
])('words are asked for as far as the letters can spell them: %s', (_name, settings, words) => {
  const options = { content: [{ dont_repeat_letters: 0, ...settings }] }
  const item: AssetContent = { content: { info: { asset_type_alias: 'BINGO' }, epage: { options } } }
  const others = ['book', 'ok', 'kook', 'cook'].map((word) => ({ word, hints: [{ level: 'a1', hint: word }] }))
  const set = letterSetOf({ letters: 'book', correct_words: { others }, minimum_correct_answer: 4 }, [])
  expect(playableSet(item, set)).toMatchObject({
    words,
    minimum: words.length,
    clues: words.map((word) => ({ word })),
  })
})

test('a word counts once, however often it is listed or tried', () => {
  const { game, onEnd, submit } = start()
  submit('KO', 'KO', 'BOOK', 'BOOK')
  // The second KO is not counted: a minimum of 2 less 1 wrong word leaves 1 attempt.
  expect([game.attemptsLeft.value, game.ending.value]).toEqual([1, undefined])
  submit('OK')
  const userans = [{ word: 'KO', result: 'incorrect' }, { word: 'BOOK' }, { word: 'OK' }]
  expect(onEnd.mock.calls).toMatchObject([[{ userans, actualAns: ['BOOK', 'OK'], letters: 'book', correctAns: 2 }]])
})

test('as many wrong words as there are right ones end the game, with no attempt left', () => {
  const { game, submit } = start({}, 1)
  // KO already brings the attempts from 1 to 0, but the game ends only at the second wrong word,
  // as the set has two words.
  submit('KO', 'BO')
  expect([game.attemptsLeft.value, game.ending.value]).toEqual([0, 'wrong words'])
})

test('a word that is not yet checked when the time is up changes nothing', () => {
  const { game, onEnd, lay } = start({ change_on_success: 'true' }, 1)
  lay('BOOK')
  // Laying BOOK fills the board and starts the delayed check. `timeUp` cancels it, so running the
  // timers afterwards records nothing.
  game.timeUp()
  vi.runAllTimers()
  expect(game.verdict.value).toBeUndefined()
  expect(onEnd.mock.calls).toMatchObject([[{ userans: [], correctAns: 0 }]])
})
