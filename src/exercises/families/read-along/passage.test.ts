/*
 * Checks how timed words are cut into lines, and which word belongs to a given second. The words
 * for the second check are cut by `linesOf` too, so its parsing of times is covered along with the
 * lookup.
 */
import { expect, test } from 'vitest'
import { getCurrentWord, linesOf } from './passage'

/**
 * Word n begins at second n and lasts one second; the cutting of lines depends only on the markup
 * and the member.
 */
const timed = (...words: [word: string, member?: number | string][]) =>
  words.map(([word, member], place) => ({ word, member, begin: place, duration: 1 }))

// In the last case the escaped <p> ends the first turn, "C" opens a line without a speaker, and
// the member of "d" then names that line.
test.each([
  [
    'paragraphs keep markup and know no speakers',
    false,
    timed(['<b>A</b>', 0], ['b.<p>', 1], ['C']),
    ['<b>A</b> b.', 'C'],
  ],
  ['a speaker on every word', true, timed(['<b>A</b>', 0], ['b', '0'], ['C', 1], ['d', 1]), ['0: A b', '1: C d']],
  [
    'a speaker on one word of a turn',
    true,
    timed(['A', 0], ['b\\u003cp>'], ['C'], ['d<p>', '1']),
    ['0: A b', '1: C d'],
  ],
])('%s', (_case, isChat, words, expected) => {
  const lines = linesOf(words, isChat).map(
    ({ member, words }) => (member === undefined ? '' : `${member}: `) + words.map(({ markup }) => markup).join(' '),
  )
  expect(lines).toEqual(expected)
})

test('the current word is the one being said, in a pause the next, and never one without a time', () => {
  const words = linesOf([
    { word: 'One', begin: '0.5', duration: '0.5' },
    { word: 'lost', begin: '', duration: 1 },
    { word: 'two', begin: 2, duration: 1 },
  ]).flatMap((line) => line.words)
  // At second 1 "One" is over (0.5 + 0.5), and "lost" is passed over because no comparison with
  // NaN holds, so "two" is next.
  const current = [0, 0.7, 1, 2.9, 3].map((time) => getCurrentWord(words, time)?.markup)
  expect(current).toEqual(['One', 'One', 'two', 'two', undefined])
})
