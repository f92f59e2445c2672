import type { Scene } from './drawing'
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
