/*
 * Gives the shared book builder an eight-page story in which the text is narrated with the words
 * lit.
 */
import { pictureBook } from './picture-book'

/**
 * Page numbers count from 1: toRecord [2, 7] picks the field and the monkey, and the instruction
 * becomes "Then read page 2 and page 7 aloud." Recordings are named after title and place,
 * the-lost-kite-1.mp3 to -8.mp3, so a new title or an inserted page needs other files.
 */
export const lostKite = pictureBook({
  asset_uid: 'a55e7000-0000-4000-8000-00000000b001',
  name: 'The lost kite',
  cover: 'kite.svg',
  duration: '04:00',
  display: 'double',
  voice: 'read along',
  toRecord: [2, 7],
  pages: [
    ['kite-at-home.svg', 'Mina has a new kite. It has bright colours and a long tail.'],
    ['kite-up-high.svg', 'She runs across the field with it. The kite flies higher than the houses.'],
    ['kite-in-the-wind.svg', 'Then the wind blows hard. Snap! The string breaks, and the kite is gone.'],
    ['kite-asking-the-cow.svg', '"Have you seen my kite?" Mina asks the cow. The cow only eats her grass.'],
    ['kite-asking-the-duck.svg', '"Have you seen my kite?" Mina asks the duck. The duck only swims away.'],
    ['kite-in-the-tree.svg', 'Mina looks everywhere. At last she sees it, high up in a tree.'],
    ['kite-and-the-monkey.svg', 'A monkey shakes the branch, and down comes the kite.'],
    ['kite-found.svg', '"Thank you!" says Mina. She gives the monkey her banana and runs home.'],
  ],
})
