/*
 * Checks which panels stay open after a press, for pictures and sounds as well as for videos,
 * which affect more than their own kind.
 */
import { expect, test } from 'vitest'
import { pressed } from './media-panels'

/**
 * Items are matched by identity but toEqual compares contents, so the two need different pictures.
 */
const one = { image: 'one.svg' }
const two = { image: 'two.svg' }

test.each([
  ['a picture closes the other picture only', { image: one, audio: one }, 'image', { image: two, audio: one }],
  ['a second press closes it alone', { image: two, audio: two }, 'image', { audio: two }],
  ['a video closes everything else', { image: one, audio: two, article: one }, 'video', { video: two }],
  ['closing a video closes all of its item', { video: two, image: two, audio: one }, 'video', { audio: one }],
] as const)('%s', (_name, open, kind, after) => {
  expect(pressed(open, kind, two)).toEqual(after)
})
