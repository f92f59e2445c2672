/*
 * Defines a gap-filling exercise with two sentences whose single right answers are names.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * The flag case_sensitive is 1 because the capital letter is what the exercise is about. The outer
 * list in answer has one entry for each gap, the inner one an entry for each accepted spelling,
 * hence the double brackets around a single word.
 */
export const capitalLetters: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000402',
  asset_name: 'Names begin with a capital letter',
  tags: ['A1', 'writing'],
  content: {
    content: {
      info: { asset_type_alias: 'FIB', asset_subtype: '', case_sensitive: 1, duration: '01:00' },
      epage: {
        instruction: { text: 'Write the missing names. Begin each with a capital letter.', media: media() },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: `The day after Monday is ${gap(0, 0, 'Tuesday')}.`,
              answer: [[{ value: 'Tuesday', status: true }]],
              media: media(),
            },
            {
              text: `The first month of the year is ${gap(1, 0, 'January')}.`,
              answer: [[{ value: 'January', status: true }]],
              media: media(),
            },
          ],
        },
      },
    },
  },
}
