/*
 * Checks how entries are grouped into slides, written as joined uids with a space between slides.
 */
import type { GroupEntry } from '@records/content/ilt-page'
import { expect, test } from 'vitest'
import { previewSlides } from './preview-slides'

const head = (order: number) => ({ value: 'H', internal: true, order })
const inner = (value: string, parent = 'H') => ({ value, internal: true, parent })

test.each<[GroupEntry[], string]>([
  [[{ value: 'A' }, head(1), inner('I'), inner('J'), { value: 'B', internal: null }], 'A HIJ B'],
  [[{ value: 'A' }, head(0), inner('I')], 'A H'],
  [[head(0), inner('I', 'other')], 'HI I'],
  [[{ value: 'A' }, { value: 'B', internal: false }], 'A'],
])('the entries %j are the slides %s', (entries, expected) => {
  expect(
    previewSlides(entries)
      .map((uids) => uids.join(''))
      .join(' '),
  ).toBe(expected)
})
