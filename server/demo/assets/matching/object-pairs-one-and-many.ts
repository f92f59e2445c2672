/*
 * Defines an exercise that sets four singular nouns beside their irregular plurals, each with a
 * sentence to show its use.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The text also names the sound files: 'foot' gives foot.mp3 and foot-in-a-sentence.mp3, so a
 * changed word needs new recordings. Without an image the empty string is still passed on.
 */
const entry = (text: string, example: string, image = '') => ({
  text,
  media: media({ image, audio: `${text}.mp3` }),
  example: { text: example, media: media({ audio: `${text}-in-a-sentence.mp3` }) },
})

/**
 * The entries carry no pair number, so only their places link the sides: sideA[2] is "mouse" and
 * sideB[2] is "mice". Reordering one list without the other would join the wrong words.
 */
export const oneAndMany: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041202',
  asset_name: 'One and many',
  tags: ['A1', 'plurals'],
  content: {
    content: {
      info: { asset_type_alias: 'OP', duration: '02:00' },
      epage: {
        instruction: {
          text: 'These words do not take an s. Press a word on the left to see its plural.',
          media: media(),
        },
        global_object: { media: { audio: 'these-words-do-not-take-an-s.mp3' } },
        options: {
          question: { text: '', media: media() },
          content_title: { left: 'One', right: 'Many' },
          content: {
            sideA: [
              entry('foot', 'My left foot hurts.', 'foot-medium.svg'),
              entry('tooth', 'I have a loose tooth.', 'tooth.svg'),
              entry('mouse', 'A mouse lives under the stairs.', 'mouse.svg'),
              entry('child', 'Every child gets a book.', 'child-medium.svg'),
            ],
            sideB: [
              entry('feet', 'Wipe your feet on the mat.'),
              entry('teeth', 'Brush your teeth twice a day.'),
              entry('mice', 'Our cat is afraid of mice.'),
              entry('children', 'The children are playing outside.'),
            ],
          },
        },
      },
    },
  },
}
