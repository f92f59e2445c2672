/*
 * Builds a board of nine verbs whose past tense is to be written, in three rows of three. Some
 * cells carry a hint in one of the media, the others none.
 */
import type { Media } from '@records/content/asset-content'
import { type DemoAsset, media } from '../demo-asset'

/**
 * verb('go', 'went') shows "to go" and expects "went". Without help, media falls back to its empty
 * default, so all four keys are still there.
 */
const verb = (text: string, answer: string, help?: Media) => ({ text: `to ${text}`, answer, media: media(help) })

/**
 * The verb "read" is spelled the same in both tenses, so its text and answer differ only by the
 * "to", and a recording is its hint. rows and cols must keep matching the nested lists.
 */
export const yesterday: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002702',
  asset_name: 'Roll into the past',
  tags: ['A2', 'grammar'],
  content: {
    content: {
      info: { asset_type_alias: 'BG', duration: '03:00' },
      epage: {
        instruction: { text: 'Roll the dice. Write the past tense of the verb.', media: media() },
        global_object: { media: { audio: 'write-the-past-tense-of-the-verb.mp3' } },
        options: {
          question: { text: '', media: media(), rows: 3, cols: 3, singledice: false },
          content: [
            { cols: [verb('go', 'went'), verb('eat', 'ate'), verb('see', 'saw')] },
            {
              cols: [
                verb('buy', 'bought', { article: 'It rhymes with "thought".' }),
                verb('read', 'read', { audio: 'yesterday-i-read-a-book.mp3' }),
                verb('run', 'ran'),
              ],
            },
            {
              cols: [
                verb('grow', 'grew', { video: 'from-seed-to-sunflower.mp4' }),
                verb('swim', 'swam'),
                verb('write', 'wrote'),
              ],
            },
          ],
        },
      },
    },
  },
}
