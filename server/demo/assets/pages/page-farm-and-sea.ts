/*
 * Builds a picture page whose script is made from a list of four words.
 */
import { act, cell, page, say, step, texts } from './page-parts'

/**
 * Each word yields three things: 'goat' is the button id, 'goat-name' the id that is hidden first
 * and shown on click, and "This is a goat." the sentence played in the second step.
 */
const THINGS = ['goat', 'sheep', 'ship', 'fish']

export const farmAndSea = page(
  2,
  'On the farm and by the sea',
  [
    cell(100, 'lxinstruction', texts('What is it? Say the word, then touch the picture.')),
    cell(50, 'lxbigsubheading', [...texts('On the farm'), { type: 'svg', source: 'on-the-farm.svg' }]),
    cell(50, 'lxbigsubheading', [...texts('By the sea'), { type: 'svg', source: 'by-the-sea.svg' }]),
    cell(100, '', [
      { type: 'text', source: 'Which two words sound <i>almost</i> the same?', style: { align: 'center' } },
    ]),
  ],
  {
    init: { action: [step('', act('hideContent', ...THINGS.map((thing) => `${thing}-name`)))] },
    buttons: THINGS.map((thing) => ({
      buttonId: thing,
      click: [step('', act('showContent', `${thing}-name`)), step('', say(`This is a ${thing}.`))],
    })),
  },
)
