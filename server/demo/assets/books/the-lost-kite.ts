import { pictureBook } from './picture-book'

export const lostKite = pictureBook({
  asset_uid: 'a55e7000-0000-4000-8000-00000000b001',
  name: 'The lost kite',
  cover: 'kite.svg',
  duration: '04:00',
  pages: [
    ['kite.svg', 'Mina has a new kite. It flies higher than the houses.'],
    ['wind-face.svg', 'The wind blows hard. Snap! The string breaks.'],
    ['deciduous-tree.svg', 'Mina looks everywhere. At last she sees it, high up in a tree.'],
    ['monkey.svg', 'A monkey shakes the branch, and down comes the kite. "Thank you!" says Mina.'],
  ],
})
