/*
 * Describes a sentence-building exercise as plain data: a stock of words, some of them wrong, and
 * the two lines to be made from it.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The seven words, joined by spaces, give the two lines: the first four and then the last three.
 * Punctuation belongs to the word, as in "mangoes?", so both places must agree on it.
 */
export const doYouLike: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041206',
  asset_name: 'A question and its answer',
  tags: ['A1', 'questions'],
  content: {
    content: {
      info: { asset_type_alias: 'SF', duration: '02:00' },
      epage: {
        instruction: {
          text: 'In line 1, ask your friend if he likes mangoes. In line 2, he says yes.',
          media: media(),
        },
        global_object: { media: { audio: 'ask-your-friend-if-he-likes-mangoes.mp3' } },
        options: {
          question: { text: '', media: media() },
          source: {
            words: ['Do', 'you', 'like', 'mangoes?', 'Yes,', 'I', 'do.'],
            distractors: ['Does', 'likes', 'am.'],
          },
          content: [{ text: 'Do you like mangoes?' }, { text: 'Yes, I do.' }],
        },
      },
    },
  },
}
