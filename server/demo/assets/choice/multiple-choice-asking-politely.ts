/*
 * Describes a situation in words and offers four sentences as replies, with one right answer.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The situation stands in the question and the task in the instruction. No item has a picture or
 * sound, yet each still calls media(), because stored content names all four kinds even when they
 * are empty.
 */
export const askingPolitely: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000103',
  asset_name: 'Asking politely',
  tags: ['A2', 'everyday English'],
  content: {
    content: {
      info: { asset_type_alias: 'MC', duration: '00:40' },
      epage: {
        instruction: { text: 'Read the situation and choose the best sentence.', media: media() },
        options: {
          question: {
            text: 'Your pen has stopped writing. Farida, who sits next to you, has two pens. What do you say to her?',
            media: media(),
          },
          content: [
            { text: 'Give me a pen.', answer: false, media: media() },
            { text: 'Could I borrow a pen, please?', answer: true, media: media() },
            { text: 'You have got two pens.', answer: false, media: media() },
            { text: 'I am taking your pen.', answer: false, media: media() },
          ],
        },
      },
    },
  },
}
