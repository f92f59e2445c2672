/*
 * Describes a vocabulary exercise as plain data: two named groups of three words to listen to and
 * record.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * The groups hold only uids from the shared word list, with no text or media of their own for a
 * word. A word must therefore exist in that list before it can be added here.
 */
export const atTheMarket: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041207',
  asset_name: 'At the market',
  tags: ['A1', 'vocabulary', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'SFI', duration: '02:00' },
      epage: {
        instruction: { text: 'Choose a word. Listen to it, then record it and listen to yourself.', media: media() },
        global_object: { media: { audio: 'choose-a-word-and-listen-to-it.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            { text: 'Fruit', words: [words.mango.uid, words.banana.uid, words.grapes.uid] },
            { text: 'Vegetables', words: [words.carrot.uid, words.onion.uid, words.potato.uid] },
          ],
        },
      },
    },
  },
}
