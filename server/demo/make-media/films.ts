/*
 * Describes the demo's films as data: each key is a file name without .mp4, and its shots are
 * filmed in the order of the list. The drawings are SVG text on a field 64 wide and 36 high,
 * joined from the small pieces below, and what comes later in the text covers what came before.
 * Things are icons given as name, x, y and size. A shot without a voice is said by `slt`, and one
 * without seconds lasts as long as its sentence and a short pause.
 */
import type { Shot } from './film'
import { fruitStall, ticketOffice } from './scenes'

/**
 * The ground starts at y 22, with a strip of grass along its top. The plant's pieces below are
 * placed by that line and by the middle, x 32, so moving it means moving them too.
 */
const soil = `
  <rect width="64" height="36" fill="#c9ecfb"/>
  <rect y="22" width="64" height="14" fill="#8d5f41"/>
  <rect y="22" width="64" height="1.6" fill="#7bb661"/>
  <path fill="#a97a58" d="M6 28h2v1H6zm9 4h2v1h-2zm33-3h2v1h-2zm8 4h2v1h-2zM24 33h1v1h-1zm18 0h1v1h-1z"/>`
/**
 * Reaches from y 24.4 down to 29, wholly under the ground.
 */
const seed =
  '<path fill="#3b2a20" stroke="#e8dcc8" stroke-width=".3" ' +
  'd="M32 24.4c1.6 1.4 1.6 3.4 0 4.6c-1.6-1.2-1.6-3.2 0-4.6z"/>'
/**
 * Starts at y 28.6, just above the seed's lower tip, so the seed must be added after it to cover
 * the join.
 */
const root =
  '<path fill="none" stroke="#f1e3c6" stroke-width=".7" stroke-linecap="round" d="M32 28.6c.6 2-.8 3 .2 5.4"/>'
/**
 * The grown plant's three strands, which start at y 23, 26 and 27 and so meet the foot of the
 * stem.
 */
const roots =
  '<path fill="none" stroke="#f1e3c6" stroke-width=".6" stroke-linecap="round" ' +
  'd="M32 23c.4 5-.6 7 .2 11M32 26c-2 2-5 1.6-7 4M32 27c2 2.4 5 1.4 7 4.4"/>'
/**
 * The leaf is drawn from 0,0 to the right, so x and y are where it joins the stem and the turn
 * swings it about that point. With y pointing down, -30 rises to the right and 210 rises to the
 * left, which makes a pair.
 */
const leaf = (x: number, y: number, turn: number, size: number) =>
  `<path fill="#5fae46" transform="translate(${x} ${y}) rotate(${turn}) scale(${size})" ` +
  'd="M0 0c2-2.4 5-2.6 7-.6c-2 2-5 2.4-7 .6z"/>'
/**
 * Grows upwards as `top` gets smaller: 17 gives a stem 7 high, and 8 gives one 16 high. It begins
 * at y 24, a little under the ground.
 */
const stem = (top: number) => `<path stroke="#4d9a3a" stroke-width=".9" stroke-linecap="round" d="M32 24V${top}"/>`

/** The traveller's words stand in a bubble above her, the clerk's above his window. */
const bubble = (left: number, tail: number, lines: string[]) =>
  `<rect x="${left}" y="1" width="34" height="${lines.length * 2.6 + 1.6}" rx="1.6" fill="#fff"/>` +
  `<path fill="#fff" d="M${tail} ${lines.length * 2.6 + 2}h3l-1.5 2z"/>` +
  lines
    .map(
      (line, index) =>
        `<text x="${left + 17}" y="${3.9 + index * 2.6}" font-family="Liberation Sans" font-size="2" ` +
        `text-anchor="middle" fill="#263238">${line}</text>`,
    )
    .join('')

/**
 * Each argument is one line of the bubble, and the same lines joined by spaces are what is said,
 * so picture and voice agree. The lines enter the SVG as they stand and must hold no markup.
 */
const traveller = (...lines: string[]): Shot => ({
  said: lines.join(' '),
  backdrop: ticketOffice.backdrop + bubble(2, 21, lines),
  things: ticketOffice.things,
})

/**
 * The bubble starts at x 29 and is 34 wide, so it ends at 63, just inside the picture.
 */
const clerk = (...lines: string[]): Shot => ({
  said: lines.join(' '),
  voice: 'rms',
  backdrop: ticketOffice.backdrop + bubble(29, 45.5, lines),
  things: ticketOffice.things,
})

/** One fruit of the stall, held up large. */
const fruit = (icon: string, said: string): Shot => ({
  said,
  seconds: 5,
  backdrop: fruitStall.backdrop + '<circle cx="42" cy="18" r="14" fill="#fff" stroke="#5b9bd5" stroke-width=".4"/>',
  things: [...fruitStall.things.slice(0, 1), [icon, 32, 8, 20]],
})

/** The short films, shot by shot. */
export const films: Record<string, Shot[]> = {
  'from-seed-to-sunflower': [
    {
      said: 'Put the seed into the soil, and give it some water.',
      backdrop: soil + seed,
      things: [['cloud-with-rain', 24, 3, 16]],
    },
    {
      said: 'After a few days, a root grows down into the soil.',
      backdrop: soil + root + seed,
      things: [['sun-behind-cloud', 46, 3, 12]],
    },
    {
      said: 'Then the first leaves come up, and grow towards the light.',
      backdrop: soil + roots + stem(17) + leaf(32, 17, -30, 0.8) + leaf(32, 17, 210, 0.8),
      things: [['sun', 48, 3, 11]],
    },
    {
      said: 'The plant needs sun and water for about three months.',
      backdrop:
        soil +
        roots +
        stem(8) +
        leaf(32, 19, -20, 1.1) +
        leaf(32, 17, 200, 1.1) +
        leaf(32, 13, -30, 0.9) +
        leaf(32, 11, 210, 0.9) +
        leaf(32, 8, -60, 0.6) +
        leaf(32, 8, 240, 0.6),
      things: [
        ['sun', 48, 3, 11],
        ['droplet', 10, 12, 5],
        ['droplet', 15, 15, 4],
      ],
    },
    {
      said: 'Now it has a big yellow flower. In the flower there are many new seeds.',
      backdrop: soil + roots,
      things: [
        ['sunflower', 20.5, 1.5, 23],
        ['honeybee', 44, 5, 7],
        ['sun', 3, 3, 11],
      ],
    },
  ],
  rain: [{ said: 'Rain. Rain.', voice: 'rms', backdrop: soil, things: [['cloud-with-rain', 21, 1, 22]] }],
  // A wrong choice is told why, and then sees the right one.
  'at-the-fruit-stall': [
    { ...fruitStall, seconds: 7, said: 'Meera wants a fruit that is long and yellow. What does she buy?' },
    fruit('red-apple', 'No, an apple is round and red.'),
    fruit('banana', 'Meera buys a banana. It is long and yellow.'),
    { ...fruitStall, seconds: 7, said: 'Now she wants a fruit that is big and heavy. What does she buy?' },
    fruit('grapes', 'No, grapes are small and light.'),
    fruit('watermelon', 'Meera buys a watermelon. It is big and heavy.'),
  ],
  'at-the-ticket-office': [
    clerk('Good morning. Can I help you?'),
    traveller('Yes, please. Two tickets to Jaipur.'),
    clerk('Single or return?'),
    traveller('Return, please.', 'We are coming back on Sunday.'),
    clerk('Here you are. The train', 'leaves from platform three.'),
    traveller('Thank you very much. Goodbye!'),
  ],
}
