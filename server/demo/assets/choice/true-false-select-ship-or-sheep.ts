/*
 * Gives a word and a picture, and two recordings of similar words of which one says it.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The answer sits on each recording in collection, not on the item. The right one is second for
 * ship, first for cup and second for goat, so its place gives nothing away. Goat has its answers
 * as strings, where 'false' would pass a plain condition. The recordings hold only an audio key,
 * as they do not go through media().
 */
export const shipOrSheep: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000202',
  asset_name: 'Ship or sheep?',
  tags: ['A2', 'listening', 'sounds'],
  content: {
    content: {
      info: { asset_type_alias: 'TFS', duration: '01:00' },
      epage: {
        instruction: { text: 'Listen to both recordings. Tick the one that says the word.', media: media() },
        global_object: { media: { audio: 'tick-the-one-that-says-the-word.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'ship',
              collection: [
                { answer: false, media: { audio: 'sheep.mp3' } },
                { answer: true, media: { audio: 'ship.mp3' } },
              ],
              media: media({ image: 'ship.svg' }),
            },
            {
              text: 'cup',
              collection: [
                { answer: true, media: { audio: 'cup.mp3' } },
                { answer: false, media: { audio: 'cap.mp3' } },
              ],
              media: media({ image: 'hot-beverage.svg' }),
            },
            {
              text: 'goat',
              collection: [
                { answer: 'false', media: { audio: 'coat.mp3' } },
                { answer: 'true', media: { audio: 'goat.mp3' } },
              ],
              media: media({ image: 'goat.svg' }),
            },
          ],
        },
      },
    },
  },
}
