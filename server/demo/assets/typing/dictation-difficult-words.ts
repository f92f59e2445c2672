/*
 * Describes a dictation of four single words as plain data, each with its recording and the
 * spelling to be written.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Where two spellings are right, text is a list: 'colour' and 'color' share one recording. Code
 * that reads text must expect both a string and an array. The autoMode value is a string here, not
 * a boolean.
 */
export const difficultWords: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001101',
  asset_name: 'Difficult words',
  tags: ['A2', 'listening', 'spelling'],
  content: {
    content: {
      info: { asset_type_alias: 'DIC', duration: '01:30' },
      epage: {
        instruction: { text: 'Listen and write the words.', media: media() },
        global_object: { media: { audio: 'listen-and-write-the-words.mp3' } },
        options: {
          autoMode: 'true',
          question: { text: '', media: media() },
          content: [
            { text: 'kitchen', media: media({ audio: 'kitchen.mp3' }) },
            { text: ['colour', 'color'], media: media({ audio: 'colour.mp3' }) },
            { text: 'Wednesday', media: media({ audio: 'wednesday.mp3' }) },
            { text: 'umbrella', media: media({ audio: 'umbrella.mp3', image: 'umbrella.svg' }) },
          ],
        },
      },
    },
  },
}
