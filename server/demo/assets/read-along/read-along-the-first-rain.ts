/*
 * Defines a read-along text of four paragraphs with one recording.
 */
import { type DemoAsset, media } from '../demo-asset'
import { narrated } from '../narrated'

/**
 * Plain strings give words whose member is null, as nobody in particular speaks. Text is split at
 * spaces only, so "<b>dark</b>." remains one word with its tags and full stop. The file name is
 * also the key to the word times; under an unknown name the words would still appear, but with
 * empty times.
 */
export const firstRain: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-00000000a101',
  asset_name: 'The first rain',
  tags: ['A2', 'reading', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'RA', duration: '03:00' },
      epage: {
        instruction: { text: 'Listen and follow the words. Then read the text aloud.', media: media() },
        options: {
          content: [
            {
              allow_record: 'true',
              data: narrated(
                'the-first-rain.mp3',
                'All summer the fields were brown and dry. The cows stood under the trees, and nobody played outside at noon.',
                'Then, one afternoon in June, the sky turned <b>dark</b>. A cool wind came over the hills. The first big drops fell on the dusty road.',
                'We ran out of the house and danced in the rain. Even Grandfather took off his shoes.',
                'The next morning the frogs were singing, and a week later the whole valley was <b>green</b>.',
              ),
            },
          ],
        },
      },
    },
  },
}
