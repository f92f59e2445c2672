/*
 * Describes a speaking exercise as plain data: two sentences to repeat, each with its own
 * recording and picture, under an instruction that is also recorded.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The entries carry text and media but no answer key. Each audio file name echoes its sentence, so
 * a reworded sentence needs a matching recording too.
 */
export const atTheBookshop: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000502',
  asset_name: 'At the bookshop',
  tags: ['A2', 'speaking', 'everyday English'],
  content: {
    content: {
      info: { asset_type_alias: 'REC', duration: '05:30' },
      epage: {
        instruction: { text: 'Listen to each sentence. Then record yourself.', media: media() },
        global_object: { media: { audio: 'listen-to-each-sentence.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'Excuse me, how much is this notebook?',
              media: media({ audio: 'how-much-is-this-notebook.mp3', image: 'notebook.svg' }),
            },
            {
              text: 'Thank you. May I have a bag, please?',
              media: media({ audio: 'may-i-have-a-bag.mp3', image: 'shopping-bags.svg' }),
            },
          ],
        },
      },
    },
  },
}
