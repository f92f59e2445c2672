/*
 * Follows one passage with two marked phrases through solution, score and review, then checks
 * separately how signs attach to words.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { selectWord, tokensOf } from './select-word'

const marker = (id: string, phrase: string) => `<span class="btn" id="${id}" contenteditable="false">${phrase}</span>`

// Places: old 0, friends 1, love 2, very 3, old 4, songs 5
const item = exerciseItem('OO', [
  {
    text: `<span id="line">old friends ${marker('w-7', 'love')} ${marker('17', 'very\\u0020old')} songs</span>`,
    answer: [['w-7', 'love'], [], ['17', 'very\\u0020old']],
  },
])

test('the key is what was marked, whatever the ids of the markers', () => {
  // "old" also stands at place 0, but marked tokens are searched first, so the phrase "very old"
  // yields 3 and 4.
  expect(selectWord.solution?.(item)).toEqual([2, 3, 4])
})

test('every word too many counts in the total', () => {
  // Words are compared place by place with love, very, old; the fourth selection matches nothing
  // and raises the total from 3 to 4.
  expect(selectWord.partialScore?.(item, [2, 3, 4, 5])).toEqual({ correct: 3, total: 4 })
})

test('the review marks words as the check did, in whatever order they were selected', () => {
  // "very" was not found, yet it gets no row: rows are made only from the logged words.
  const [attempt] = selectWord.review(item, { answers: [['old', 'songs', 'love']], ratings: [] })
  expect(attempt?.rows.map(({ pieces }) => pieces)).toEqual([
    ['old', { isRight: true }],
    ['songs', { isRight: false }],
    ['love', { isRight: true }],
  ])
})

test('a sign belongs to the word that it touches', () => {
  const text = `<p>His sister doesn't help ${marker('1', 'him')}.</p><p>"You're late!" he says.</p>`
  const tokens = tokensOf(exerciseItem('OO', [{ text, answer: [['1', 'him']] }]))
  // The first token touches nothing before it, hence the leading blank in the expected text.
  const shown = tokens.map((token) => (token.touchesLast ? '' : ' ') + token.text).join('')
  expect(shown).toBe(` His sister doesn't help him. "You're late!" he says.`)
})
