/*
 * Checks which kinds of media are offered for a record, and in what order.
 */
import { expect, test } from 'vitest'
import { presentMedia } from './present-media'

// Only the first paragraph decides: a blank one hides the article even when words follow.
test.each([
  [undefined, []],
  [{ image: '', audio: 'a.mp3', video: 'a.mp4', article: '' }, ['audio', 'video']],
  [{ image: 'a.svg', article: 'A long text' }, ['image', 'article']],
  [{ article: [{ text: 'One.' }, { text: '' }] }, ['article']],
  [{ article: [{ text: '  ' }, { text: 'Two.' }] }, []],
  [{ article: [] }, []],
])('%j', (media, kinds) => {
  expect(presentMedia(media)).toEqual(kinds)
})
