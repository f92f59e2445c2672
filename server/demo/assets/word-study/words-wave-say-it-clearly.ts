/*
 * Describes a pronunciation exercise as plain data: two sentences, each with the words in it that
 * are to be practised.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * The words listed under a sentence also occur in its text, such as sheep and ship in the first,
 * so the two must be changed together. Neither sentence names a recording.
 */
export const sayItClearly: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001602',
  asset_name: 'Say it clearly',
  tags: ['A1', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'WW', duration: '04:00' },
      epage: {
        instruction: { text: 'Choose a sentence, then a word. Listen to the word and record it.', media: media() },
        global_object: { media: { audio: 'choose-a-sentence-then-a-word.mp3' } },
        options: {
          question: { text: '', media: media() },
          action: { allow_record: true },
          content: [
            { text: 'There is a sheep on the ship.', words: [words.sheep.uid, words.ship.uid], media: media() },
            {
              text: 'My goat needs a coat in the rain.',
              words: [words.goat.uid, words.coat.uid, words.rain.uid],
              media: media(),
            },
          ],
        },
      },
    },
  },
}
