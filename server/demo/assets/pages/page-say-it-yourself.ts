/*
 * Builds a page for practising a dialogue at a ticket counter, with a film, a chat, a recording
 * and a sentence to say. One list of steps under 'controlbtn' leads from the film through the chat
 * and the recording to the learner's own voice. Fixed ids tie these steps to the parts.
 */
import { act, button, cell, named, page, spoken, step, texts, type Part } from './page-parts'

/**
 * Made for map, whose index from 0 becomes 1, 2, 3. The word "or" stays plain and has no sound,
 * while "return?" is bold and gets return.mp3, since spoken drops the question mark.
 */
const heard = (word: string, index: number) => ({
  index: index + 1,
  word,
  beautify: word === 'or' ? 'none' : 'bold',
  context: { media: { audio: word === 'or' ? '' : spoken(word).source } },
})

/**
 * Each person must equal a name in members. The type 'chat' makes page leave these items
 * unnumbered.
 */
const dialogue: Part = {
  type: 'chat',
  members: [
    { name: 'Grandmother', image: 'old-woman-medium.svg' },
    { name: 'Clerk', image: 'man-office-worker-medium-dark.svg' },
  ],
  items: [
    { person: 'Clerk', text: 'Good morning. Can I \\u2026 you?', alttext: 'Good morning. Can I <b>help</b> you?' },
    { person: 'Grandmother', text: 'Two \\u2026 to Jaipur, please.', alttext: 'Two <b>tickets</b> to Jaipur, please.' },
    { person: 'Clerk', richtext: ['Single', 'or', 'return?'].map(heard) },
    { person: 'Grandmother', text: 'Return, \\u2026', alttext: 'Return, <b>please</b>.' },
  ],
}

/**
 * Carries its own click actions, with action_name and ref_ids, rather than an entry in the page's
 * script.
 */
const hint = button(5, 'Hint (press twice)', {
  useOldStyle: false,
  style: { background: { color: '#00695c' }, borderRadius: 22 },
  action: {
    click: [
      { action_name: 'showContent', ref_ids: [6] },
      { action_name: 'textChange', ref_ids: [], source: ['No hint (press twice)'] },
    ],
  },
})

/**
 * Sentence 3 is hidden by init and appears when audio 2 has ended, so the learner hears it before
 * reading it. Spreading spoken into the audio part gives it the file
 * two-tickets-to-jaipur-please.mp3. Button 4 is the target of both recording steps, and its own
 * click pauses audio 2.
 */
export const sayItYourself = page(
  3,
  'Buying a ticket',
  [
    cell(100, 'lxinstruction', texts('Watch the film. Find the missing words, then say the sentence yourself.')),
    cell(50, '', [{ id: 1, type: 'video', source: 'at-the-ticket-office.mp4' }]),
    cell(50, '', [dialogue], { maxHeight: '60vh' }),
    cell(25, 'lxroundbtn', [button(4, 'Play')], { set_button: true }),
    cell(25, 'lxflatbtn', [hint], { set_button: true }),
    cell(50, 'lxminheight', [
      { id: 2, type: 'audio', ...spoken('Two tickets to Jaipur, please.') },
      ...texts('Now you: <b>Two tickets to Jaipur, please.</b>').map((text) => named(3, text)),
      ...texts('The missing words: <i>please, help, tickets</i>').map((text) => named(6, text)),
    ]),
  ],
  {
    init: { action: [step('Start again', act('hideContent', 3))] },
    buttons: [
      {
        buttonId: 'controlbtn',
        click: [
          step('Play the film', act('vidPlay', 1)),
          step('Pause the film', act('vidPause', 1)),
          step('Show the words', act('showChat')),
          step('Listen', act('audPlay', 2)),
          step('Record', act('recordStart', 4)),
          step('Stop', act('recordStop', 4)),
          step('Hide the words', act('hideChat')),
        ],
      },
      { buttonId: 4, click: [step('', act('audPause', 2))] },
    ],
    media: [{ mediaId: '2', onended: [step('', act('showContent', 3))] }],
  },
)
