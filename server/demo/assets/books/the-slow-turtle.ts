/*
 * Gives the shared book builder a four-page fable, shown one page at a time.
 */
import { pictureBook } from './picture-book'

/**
 * "read along" puts the picture before the narrated text and turns play and pause off. The learner
 * records page 1, whose own audio is the-slow-turtle-1.mp3.
 */
export const slowTurtle = pictureBook({
  asset_uid: 'a55e7000-0000-4000-8000-00000000b002',
  name: 'The slow turtle',
  cover: 'turtle.svg',
  duration: '04:00',
  display: 'single',
  voice: 'read along',
  toRecord: [1],
  pages: [
    ['rabbit.svg', '"Nobody is as fast as I am," says the rabbit.'],
    ['turtle.svg', '"Let us have a race," says the turtle. The rabbit laughs and runs off.'],
    ['sleeping-face.svg', 'The sun is hot. The rabbit lies down and falls asleep.'],
    ['trophy.svg', 'The turtle walks on and on. She never stops, and she wins the race.'],
  ],
})
