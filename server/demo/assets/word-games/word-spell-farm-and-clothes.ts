/*
 * Describes a spelling exercise as plain data: four words from the shared list in two titled
 * groups, with the switches that go with them.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * The words are given by uid alone, without letters or pictures of their own. The switches are the
 * numbers 0 and 1, also change_on_success, which the bingo exercise writes as the string 'false'.
 */
export const farmAndClothes: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002501',
  asset_name: 'Spell what you see',
  tags: ['A1', 'spelling'],
  content: {
    content: {
      info: { asset_type_alias: 'WS', duration: '03:00' },
      epage: {
        instruction: { text: 'Listen to the word and put its letters into the boxes.', media: media() },
        global_object: { media: { audio: 'put-its-letters-into-the-boxes.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              source_groups: [
                { title: 'On the farm', words: [words.goat.uid, words.sheep.uid] },
                { title: 'Things to wear', words: [words.cap.uid, words.coat.uid] },
              ],
              show_groups: 1,
              play_audio: 1,
              hint: 1,
              allow_incorrect: 1,
              change_on_success: 0,
              shuffle_words: 0,
            },
          ],
        },
      },
    },
  },
}
