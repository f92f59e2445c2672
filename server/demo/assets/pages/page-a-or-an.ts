/*
 * Builds a lesson page that unfolds in three stages: pictures, the rule, then a task. The stages
 * are the parts named 1, 2 and 3. The init step hides them all, and the steps under 'controlbtn'
 * bring them back one by one in that order.
 */
import { act, cell, centred, named, page, picture, row, say, step, texts } from './page-parts'

/**
 * At 25% wide, four of these fill a row. The picture and its caption are siblings in one cell.
 */
const example = (image: string, words: string) =>
  cell(25, 'lxsmallchit2', [picture(image, { width: '45%' }), ...centred(words)])

/**
 * The ids passed to named have to match those in the script: a stage hidden in init but left out
 * of the click steps would stay hidden. Only the first of those steps also plays a sound;
 * 'controlbtn' is not the id of a part on this page.
 */
export const aOrAn = page(
  1,
  'A or an?',
  [
    cell(100, 'lxinstruction', texts('Look and listen: when do we say <b>a</b>, and when <b>an</b>?')),
    cell(100, 'lxbigheading', texts('a or an?')),
    named(
      1,
      cell(100, '', [
        row(
          example('rabbit.svg', '<b>a</b> rabbit'),
          example('kite.svg', '<b>a</b> kite'),
          example('elephant.svg', '<b class="clr-marron">an</b> elephant'),
          example('umbrella.svg', '<b class="clr-marron">an</b> umbrella'),
        ),
      ]),
    ),
    cell(60, '', [
      named(
        2,
        row(
          cell(100, 'lxheading', texts('The rule')),
          cell(100, 'lxlist', texts('Say <b>an</b> before a vowel sound.', 'Say <b>a</b> before every other sound.')),
          cell(100, 'lxlistbg', texts('Trust your ears: <i>an hour</i>, but <i>a uniform</i>.')),
        ),
      ),
    ]),
    cell(40, '', [
      named(
        3,
        row(
          cell(100, 'lxsubheading', texts('Now you: a or an?')),
          cell(50, 'lxlistnormal', texts('\\u2026 onion', '\\u2026 mango', '\\u2026 old ship')),
          cell(50, '', [row(cell(0, 'lxclassactivity', []))]),
        ),
      ),
    ]),
  ],
  {
    init: { action: [step('Start again', act('hideContent', 1, 2, 3), say('Today we learn two little words.'))] },
    buttons: [
      {
        buttonId: 'controlbtn',
        click: [
          step('Examples', act('showContent', 1), say('A rabbit. A kite. An elephant. An umbrella.')),
          step('The rule', act('showContent', 2)),
          step('Your turn', act('showContent', 3)),
        ],
      },
    ],
  },
)
