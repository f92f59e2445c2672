/*
 * Builds a cartoon page on which a button reveals and speaks the parrot's answer.
 */
import { act, button, cell, named, page, say, step, texts } from './page-parts'

/**
 * Part 2 is hidden by init and shown by button 1. The final true sets is_cartoon, which is
 * otherwise false.
 */
export const talkingParrot = page(
  4,
  'Ask the parrot',
  [
    cell(100, 'lxlistheading', texts('Ask the parrot')),
    cell(66.66, 'lxsmallchit', texts('Where are you going?')),
    cell(33.33, '', [button(1, 'Answer', { class: 'p-x-25', style: { fontSize: 'ftz-22' } })]),
    named(2, cell(66.66, 'lxsmallchit2', texts('I am going to <b>Jaipur</b> by <b>train</b>.'))),
  ],
  {
    init: { action: [step('', act('hideContent', 2))] },
    buttons: [{ buttonId: 1, click: [step('', act('showContent', 2), say('I am going to Jaipur by train.'))] }],
  },
  true,
)
