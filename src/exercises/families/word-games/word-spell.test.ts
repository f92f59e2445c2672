/*
 * Pins down which letters are given away as hints, at the lengths where the help grows, and the
 * order in which words are played.
 */
import { expect, test } from 'vitest'
import { hintsFor, playOrder } from './word-spell'

test.each([
  ['SHEEP', false, '.....'],
  ['SHEEP', true, 'S...P'],
  ['ELEPHANT', false, 'E......T'],
  ['WATERMELON', false, 'W..E...L.N'],
  ['GRANDMOTHER', true, 'G..N....H.R'],
])('%s, hints for short words %s: %s', (word, hint, shown) => {
  expect(
    hintsFor([...word], hint)
      .map((letter) => letter || '.')
      .join(''),
  ).toBe(shown)
})

test('shuffled, every group begins with its first word and draws none that was shown', () => {
  const groups = ['abc', 'dbe'].map((uids) => ({
    title: '',
    words: [...uids].map((uid) => ({ uid, word: uid, media: {} })),
  }))
  const order = (shuffles: boolean) =>
    playOrder(groups, shuffles)
      .map(({ uid }) => uid)
      .join('')
  expect(order(false)).toBe('abcdbe')
  // The second group opens with d; its b was drawn in the first group and is dropped, which leaves
  // e.
  expect(order(true)).toMatch(/^a(bc|cb)de$/)
})
