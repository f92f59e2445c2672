import type { Scene } from '../../word-media/drawing'
import { kiteScenes } from './kite-scenes'

/** A traveller at the window of a railway station. */
export const ticketOffice: Scene = {
  backdrop: `
    <rect width="64" height="36" fill="#f5e3bf"/>
    <rect y="31" width="64" height="5" fill="#b9a283"/>
    <path fill="#e7cf9f" d="M0 29h64v2H0z"/>
    <rect x="35" y="9" width="24" height="16" rx="1.5" fill="#2d5d7b"/>
    <rect x="36.5" y="10.5" width="21" height="14" rx="1" fill="#cfeaf5"/>
    <rect x="33" y="24.4" width="28" height="2.6" rx=".8" fill="#8a5a3c"/>
    <rect x="35" y="27" width="24" height="4" fill="#a8724e"/>`,
  things: [
    ['man-office-worker-medium-dark', 40, 11.2, 14],
    ['woman-standing-medium-dark', 10, 9, 25],
    ['luggage', 5.5, 23, 9],
    ['ticket', 50, 21.6, 4.5],
  ],
}

/** The name of a thing, which a page's script reveals. */
const nameplate = (name: string, x: number) =>
  `<g id="${name}-name" font-size="3.6"><rect x="${x - 8}" y="2" width="16" height="6" rx="1.5" fill="#fff"/>` +
  `<text x="${x}" y="6.1" text-anchor="middle">${name}</text></g>`

/** Meera before a stall with a striped roof. */
export const fruitStall: Scene = {
  backdrop: `
    <rect width="64" height="36" fill="#dff3fc"/>
    <rect y="30" width="64" height="6" fill="#d9c49c"/>
    <path stroke="#8a5a3c" stroke-width="1" d="M25 8v23M59 8v23"/>
    <path stroke="#fff" stroke-width="5" d="M22 6.5h40"/>
    <path stroke="#f0483e" stroke-width="5" stroke-dasharray="4.44" d="M22 6.5h40"/>
    <rect x="23" y="23" width="38" height="9" rx="1" fill="#a8724e"/>`,
  things: [
    ['woman-standing-medium-dark', -2, 8, 26],
    ['banana', 26, 16, 7.5],
    ['red-apple', 34, 16.5, 7],
    ['grapes', 42, 16, 7.5],
    ['watermelon', 50, 16, 8],
  ],
}

/** Two things on cards, each known by the first of its two names. */
const choice = (...things: [id: string, icon: string][]): Scene => ({
  backdrop: `
    <rect width="64" height="36" fill="#dff3fc"/>
    <rect x="5" y="5" width="25" height="26" rx="3" fill="#fff" stroke="#5b9bd5" stroke-width=".4"/>
    <rect x="34" y="5" width="25" height="26" rx="3" fill="#fff" stroke="#5b9bd5" stroke-width=".4"/>`,
  things: things.map(([id, icon], place) => [icon, 7 + place * 29, 7.5, 21, id]),
})

/** The pictures that no single icon shows, by file name without its ending. */
export const scenes: Record<string, Scene> = {
  'rooftop-garden': {
    backdrop: `
      <rect width="64" height="36" fill="#c9ecfb"/>
      <path fill="#a9d3e6" d="M0 22V13h6v-3h7v5h5v-4h8v7h6v-5h5v-3h7v6h6v-4h8v3h6v13z"/>
      <rect y="18" width="64" height="4" fill="#e9c9a4"/>
      <rect y="18" width="64" height="1" fill="#f6dfc3"/>
      <rect y="22" width="64" height="14" fill="#cf9a70"/>
      <path stroke="#b98560" stroke-width=".3" d="M0 27h64M0 32h64M12 22 6 36M26 22l-3 14M40 22l2 14M54 22l6 14"/>`,
    things: [
      ['sun', 50, 2, 8],
      ['bird', 26.5, 13, 6],
      ['woman-standing-medium-dark', 0, 10, 20],
      ['potted-plant', 13, 17, 13],
      ['seedling', 26.5, 19.5, 8],
      ['bucket', 26, 24.5, 9],
      ['seedling', 37.5, 19.5, 8],
      ['bucket', 37, 24.5, 9],
      ['man-kneeling-medium-dark', 45, 16, 17],
      ['tomato', 54, 30.5, 4],
      ['hot-pepper', 58, 30, 4],
    ],
  },
  'banana-or-apple': choice(['banana', 'banana'], ['apple', 'red-apple']),
  'grapes-or-watermelon': choice(['grapes', 'grapes'], ['watermelon', 'watermelon']),
  'rainy-day': {
    backdrop: '<rect width="64" height="36" fill="#d5e6f0"/><rect y="29" width="64" height="7" fill="#7bb661"/>',
    things: [
      ['cloud-with-rain', 5, 0, 13],
      ['cloud-with-rain', 25, 0, 11],
      ['cloud-with-rain', 45, 0, 13],
      ['deciduous-tree', 2, 13, 19],
      ['house', 42, 12, 20],
      ['umbrella', 22, 10, 16],
      ['woman-standing-medium-dark', 24, 18, 16],
    ],
  },
  'ticket-office': ticketOffice,
  'on-the-farm': {
    backdrop: `
      <rect width="64" height="36" fill="#c9ecfb"/>
      <path fill="#8fc975" d="M0 20q16-6 32-1t32-2v19H0z"/>
      ${nameplate('goat', 18)}${nameplate('sheep', 46)}`,
    things: [
      ['goat', 8, 12, 20, 'goat'],
      ['ewe', 36, 12, 20, 'sheep'],
    ],
  },
  'by-the-sea': {
    backdrop: `
      <rect width="64" height="36" fill="#c9ecfb"/>
      <path fill="#4aa3d8" d="M0 22q4-2 8 0t8 0 8 0 8 0 8 0 8 0 8 0 8 0v14H0z"/>
      ${nameplate('ship', 18)}${nameplate('fish', 46)}`,
    things: [
      ['ship', 8, 9, 20, 'ship'],
      ['tropical-fish', 40, 23, 12, 'fish'],
    ],
  },
  ...kiteScenes,
}
