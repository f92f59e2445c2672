/*
 * Describes the pictures of one story as scenes, which scenes.ts spreads into its own list, so
 * each key is the name of an svg file without its ending. Every scene is a meadow with icons on
 * it, each given as name, x, y and size on a field of 64 by 36.
 */
import type { Scene } from '../../word-media/drawing'

/**
 * `more` comes last and so lies over the hills. Pass undefined as the sky to add something and
 * keep the usual blue.
 */
const meadow = (sky = '#c9ecfb', more = '') => `
  <rect width="64" height="36" fill="${sky}"/>
  <path fill="#b5dd8b" d="M0 25q14-7 30-2t34-2v15H0z"/>
  <path fill="#93cc6b" d="M0 30q30-6 64 0v6H0z"/>${more}`

/**
 * The path has to follow the kite by hand: up high it ends at 48,8, within the kite's square, but
 * in the wind it stops at 38,19, far from the kite that has flown off to 55,1.
 */
const string = (path: string) => `<path fill="none" stroke="#5b4a3a" stroke-width=".2" d="${path}"/>`
const pond = '<ellipse cx="44" cy="31" rx="17" ry="4.2" fill="#6ec1ea"/>'

/** The pictures of "The lost kite". */
// prettier-ignore
export const kiteScenes: Record<string, Scene> = {
  'kite-at-home': {
    backdrop: meadow(),
    things: [['sun', 53, 2, 8], ['house', 3, 8, 21], ['woman-standing-medium', 25, 14, 20], ['kite', 37, 14, 15], ['tulip', 56, 28, 5]],
  },
  'kite-up-high': {
    backdrop: meadow(undefined, string('M23 25Q38 21 48 8')),
    things: [['cloud', 8, 2, 10], ['house', 44, 17, 7], ['house', 53, 15.5, 8], ['kite', 43, 1, 11], ['woman-running-medium', 10, 17, 17]],
  },
  'kite-in-the-wind': {
    backdrop: meadow('#b4c6d6', string('M27 26q5-1 6-5t5-2')),
    things: [['wind-face', 1, 1, 15], ['leaf-fluttering-in-wind', 33, 6, 7], ['kite', 55, 1, 7], ['woman-standing-medium', 16, 17, 17]],
  },
  'kite-asking-the-cow': {
    backdrop: meadow(),
    things: [['cloud', 27, 1, 10], ['woman-standing-medium', 8, 14, 20], ['cow', 32, 12, 23], ['tulip', 3, 29, 5]],
  },
  'kite-asking-the-duck': {
    backdrop: meadow(undefined, pond),
    things: [['sun', 4, 2, 8], ['evergreen-tree', 50, 9, 14], ['woman-standing-medium', 6, 14, 20], ['duck', 38, 21, 11]],
  },
  'kite-in-the-tree': {
    backdrop: meadow(),
    things: [['cloud', 5, 2, 10], ['deciduous-tree', 28, 1, 32], ['kite', 44, 2, 10], ['woman-standing-medium', 10, 18, 16]],
  },
  'kite-and-the-monkey': {
    backdrop: meadow(),
    things: [['deciduous-tree', 28, 1, 32], ['monkey', 37, 7, 13], ['kite', 22, 12, 10], ['woman-standing-medium', 8, 18, 16]],
  },
  'kite-found': {
    backdrop: meadow('#ffe0b8'),
    things: [['sun', 28, 3, 9], ['kite', 3, 13, 13], ['woman-standing-medium', 11, 14, 20], ['banana', 30, 24, 6], ['monkey', 37, 20, 14]],
  },
}
