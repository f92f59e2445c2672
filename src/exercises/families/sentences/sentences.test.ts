/*
 * Checks how three exercises judge what was built: sentences made of tiles, words sorted into
 * groups, and a game that ends after a number of sentences. Where an exercise works with fetched
 * words, they are set on the item as `fetched` beforehand.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { sentenceFormation } from './sentence-formation'
import { isAccepted, normalised, requiredOf, settingsOf } from './game/sentence-game'
import { tileOf } from './tiles'
import { wordGroup } from './word-group'

// Joined, the first row gives "Goodmorning!", the sentence without its blank; the others differ by
// a capital or lack the sign.
test.each([
  [['Good', 'morning', '!'], true],
  [['good', 'morning!'], false],
  [['Good', 'morning'], false],
])('the tiles %j make "Good morning!": %s', (words, isRight) => {
  const item = exerciseItem('SF', [{ text: 'Good morning!' }])
  expect(sentenceFormation.verdicts?.(item, [words.map(tileOf)])).toEqual([isRight])
})

/**
 * One word for each character, so "ab" stands for two words and "" for an empty group.
 */
const wordsOf = (uids: string) => [...uids].map((uid) => ({ uid, word: uid, media: {} }))

// Four words are stored but only a, b and c are fetched, hence a total of 3. In the second case c
// spoils the first group and is missed in the second, while a and b still count.
test.each([
  ['an unknown word is not missed', ['ba', 'c'], [true, true], 3],
  ['a foreign word spoils both groups', ['abc', ''], [false, false], 2],
  ['a word left in the bank', ['a', 'c'], [false, true], 2],
])('word groups: %s', (_name, placed, verdicts, correct) => {
  const stored = exerciseItem('WORDGROUP', [{ words: ['a', 'b', 'unknown'] }, { words: ['c'] }])
  const item = { ...stored, fetched: [{ words: wordsOf('ab') }, { words: wordsOf('c') }] }
  const answer = placed.map((uids) => wordsOf(uids).map(tileOf))
  expect(wordGroup.verdicts?.(item, answer)).toEqual(verdicts)
  expect(wordGroup.partialScore?.(item, answer)).toEqual({ correct, total: 3 })
})

const wordTile = (uid: string, word: string) => tileOf({ uid, word, media: {} })
/**
 * The two oranges have different uids but the same text.
 */
const [fruit, colour, apple] = [wordTile('1', 'ORANGE'), wordTile('2', 'ORANGE'), wordTile('3', 'APPLE')] as const

// Swapped oranges leave both groups reading as they should. With both in the first group, one
// takes the place of the apple.
test.each([
  ['change places', [[colour, apple], [fruit]], [true, true]],
  ['lie together where another word belongs', [[colour, fruit], [apple]], [false, false]],
])('words that read the same %s', (_name, answer, verdicts) => {
  const groups = [{ words: [fruit.item, apple.item] }, { words: [colour.item] }]
  const item = { ...exerciseItem('WORDGROUP', [{}, {}]), fetched: groups }
  expect(wordGroup.verdicts?.(item, answer)).toEqual(verdicts)
})

/**
 * The item has no rows, as the accepted sentences come from `answers` and the limit from the
 * action.
 */
function game(sentences: string[], maximum_answers?: unknown) {
  const item = exerciseItem('SFA', [])
  item.content.epage.answers = sentences.map((sentence) => ({ sentence }))
  item.content.epage.options.action = { maximum_answers }
  return item
}

// A single character after an apostrophe stays attached, as in "I'M", but the two letters of "RE"
// get a blank before them. Tiles pass through the same form, so "YOU'RE" still matches.
test.each([
  ["I'm ready.", "I'M READY .", "I'M READY ."],
  ["You're late", "YOU' RE LATE", "YOU'RE LATE"],
  ['My T-shirt', 'MY T - SHIRT', 'MY T-SHIRT'],
])('"%s" is kept as %s, and its tiles build it', (sentence, kept, built) => {
  expect(normalised(sentence)).toBe(kept)
  expect(isAccepted(game([sentence]), built)).toBe(true)
  expect(settingsOf(game([sentence])).readable).toEqual([sentence.toUpperCase()])
})

// Four sentences leave two: "We go" and "we  go" have the same form, and the blank one is dropped.
// No maximum, or 0, asks for both, and 5 is cut down to 2.
test.each([
  [undefined, 2],
  ['0', 2],
  ['1', 1],
  [5, 2],
])('with maximum_answers %j the game ends after %i sentences', (maximum, required) => {
  expect(settingsOf(game(['We go', 'we  go', 'I go', ' '], maximum)).required).toBe(required)
})

// The full stop is on no tile, and "SHE" and "WE" share a column that can be used once. "ISN'T" is
// a tile of its own, whereas nothing supplies the "'S" of "She's".
test.each([
  ['a word that is on no tile', ['She is late', 'She is late.'], 1],
  ['two words of one column', ['She we late'], 0],
  ['the columns in another order', ['Is she late'], 1],
  ['a tile of two words', ["She isn't late", "She's late"], 1],
])('sentences are asked for as far as the tiles can build them: %s', (_name, sentences, required) => {
  const columns = [['SHE', 'WE'], ['IS', "ISN'T"], ['LATE']].map((words) => ({
    title: '',
    parts: [{ title: '', words: words.map((word) => ({ uid: word, word, media: {} })) }],
  }))
  expect(requiredOf({ ...game(sentences), fetched: columns })).toBe(required)
})
