/*
 * Gives the shared book builder a four-page story that is simply told.
 */
import { pictureBook } from './picture-book'

/**
 * With "told", each page puts its text and audio before the picture and shows play and pause. Only
 * page 4 is recorded, from the-night-train-4.mp3 onwards nothing follows.
 */
export const nightTrain = pictureBook({
  asset_uid: 'a55e7000-0000-4000-8000-00000000b003',
  name: 'The night train',
  cover: 'locomotive.svg',
  duration: '05:00',
  display: 'double',
  voice: 'told',
  toRecord: [4],
  pages: [
    ['luggage.svg', 'Sam packs his bag. Tonight he is going to visit his grandmother.'],
    ['locomotive.svg', 'The train leaves at nine. Sam climbs up to the top bed.'],
    ['crescent-moon.svg', 'Fields and villages fly past the window, but the moon stays with him.'],
    ['sunrise.svg', 'When he wakes up, he can see the sea. Grandmother is waving on the platform.'],
  ],
})
