import { expect, test } from 'vitest'
import { pressed } from './media-panels'

const first = { image: 'first.svg' }
const second = { image: 'second.svg' }

test.each([
  ['a picture closes the other picture alone', { image: first, audio: first }, 'image', { image: second, audio: first }],
  ['a second press closes it alone', { image: second, audio: second }, 'image', { audio: second }],
  ['a video closes everything else', { image: first, audio: second, article: first }, 'video', { video: second }],
  ['closing a video closes all of its item', { video: second, image: second, audio: first }, 'video', { audio: first }],
] as const)('%s', (_name, open, kind, after) => {
  expect(pressed(open, kind, second)).toEqual(after)
})
