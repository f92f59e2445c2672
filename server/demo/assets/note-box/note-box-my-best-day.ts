/*
 * Defines a writing and speaking task with two questions, each with an answer already written out.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The limit is the string '300' while record is the number 1, so the two settings differ in type.
 * Both written answers stay far below 300 characters, and a longer one should still fit the limit.
 */
export const myBestDay: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-00000000a201',
  asset_name: 'My best day',
  tags: ['A2', 'writing', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'NB', duration: '06:00' },
      epage: {
        instruction: { text: 'Write two or three sentences for each question. Then read them aloud.', media: media() },
        options: {
          char_limit: '300',
          record: 1,
          content: [
            {
              text: 'Think of the best day of your holidays. Where did you go, and who was with you?',
              media: media({ image: 'luggage.svg' }),
              answer: 'I went to the sea with my aunt and my two cousins. We took the early bus.',
            },
            {
              text: 'What did you like most about that day? Why?',
              media: media(),
              answer: 'I liked the boat ride most, because we saw a dolphin.',
            },
          ],
        },
      },
    },
  },
}
