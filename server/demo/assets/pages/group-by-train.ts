/*
 * Builds a small tree of assets about a train journey: a story page, a film and a nested group of
 * three word cards. Groups hold only the asset_uid of their members, so the members are also
 * exported as assets in their own right. The constants are built from the leaves up, as each group
 * reads the uids of assets that must already exist.
 */
import { media, type DemoAsset } from '../demo-asset'
import { act, button, cell, centred, demoAsset, named, page, picture, row, say, step, texts } from './page-parts'

/**
 * Only the uids go into the group, in the order given, so the same asset could stand in several
 * groups.
 */
const group = (number: number, name: string, members: DemoAsset[]) =>
  demoAsset(number, name, {
    info: { asset_type_alias: 'GRP', duration: '05:00' },
    epage: { options: { content: members.map(({ asset_uid }) => ({ value: asset_uid })) } },
  })

/**
 * The answer row has id 1 and is hidden until button 2 is clicked, which also plays its recording.
 */
const story = page(
  5,
  'A journey by train',
  [
    cell(100, 'lxheading', texts('A journey by train')),
    cell(41.66, '', [picture('ticket-office.svg', { width: '100%', objectFit: 'fill' })]),
    cell(58.33, '', [
      row(
        cell(100, 'lxarticle', texts('Meera is going to her cousin\\u2019s wedding. First she needs tickets.')),
        cell(16.66, 'lxavtar', texts('?')),
        cell(83.33, 'lxmaxheight', texts('Where does she buy them?'), { maxHeight: '120px' }),
        named(
          1,
          row(
            cell(16.66, 'lxavtar', [picture('ticket.svg')]),
            cell(83.33, 'lxsmallchit1', texts('At the <b>ticket office</b>.')),
          ),
        ),
      ),
    ]),
    cell(100, 'lxgroupfooter', [button(2, 'Answer')]),
  ],
  {
    init: { action: [step('', act('hideContent', 1))] },
    buttons: [{ buttonId: '2', click: [step('', act('showContent', 1), say('At the ticket office.'))] }],
  },
)

/**
 * A film has no parts to number, so it goes straight to demoAsset instead of through page.
 */
const film = demoAsset(6, 'Meera buys her tickets', {
  info: { asset_type_alias: 'MEDIA', duration: '00:20' },
  epage: {
    instruction: { text: '', media: media({ video: 'at-the-ticket-office.mp4' }) },
    preference: { controls: { show_control_bar: false, control_bar: {} }, tracks: [], poster: '' },
    options: {},
  },
})

/**
 * Button id 1 can repeat on each card because ids count only within one page.
 */
const wordCard = (number: number, word: string, image: string, sentence: string) =>
  page(
    number,
    `Travel words: ${word}`,
    [
      cell(100, 'lxbigheading', texts(word)),
      cell(100, 'lxiconimage', [picture(image)], { decoration_classes: ['textCenter'] }),
      cell(100, 'lxsmallchit2', centred(sentence)),
      cell(100, 'lxgroupfooter', [button(1, 'Play')]),
    ],
    { buttons: [{ buttonId: 1, click: [step('', say(sentence))] }] },
  )

const cards = [
  wordCard(7, 'ticket', 'ticket.svg', 'Keep your ticket in your pocket.'),
  wordCard(8, 'luggage', 'luggage.svg', 'Her luggage is heavy.'),
  wordCard(9, 'engine', 'locomotive.svg', 'The engine pulls the train.'),
]
const travelWords = group(10, 'Travel words', cards)

export const byTrain = group(11, 'By train', [story, film, travelWords])

/**
 * Lists what the two groups refer to, cards included, but not byTrain itself. A new card belongs
 * in cards, from where it reaches both this list and its group.
 */
export const trainMembers = [story, film, travelWords, ...cards]
