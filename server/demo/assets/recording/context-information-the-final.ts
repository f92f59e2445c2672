/*
 * Defines a story with three phrases to tap, hear and record. The phrases are marked in the text
 * through gap, and several parallel lists add their sound, meaning and colour. Place in the list
 * is what connects them.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * The second number given to gap is the phrase's place in each list. gap(0, 1, 'put off') goes
 * with the key 'btn_0_1', put-off.mp3, the second meaning, its recording and the second colour. A
 * new phrase needs an entry in all five lists at the same place. In words_meaning a bar divides
 * the meaning from an example sentence. The third meaning has no recording, and its empty string
 * keeps the list at full length.
 */
export const theFinal: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000801',
  asset_name: 'The final in the rain',
  tags: ['B1', 'phrases', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'CI', duration: '10:00' },
      epage: {
        instruction: {
          text: 'Read the story. Tap each blue phrase, listen to what it means and record it.',
          media: media({ image: 'cricket-game.svg' }),
        },
        global_object: { media: { audio: 'tap-each-blue-phrase.mp3' } },
        options: {
          record: 'true',
          other_text_color: '#263238',
          question: { text: '', media: media() },
          content: [
            {
              text:
                'On Saturday our team was ready for the cricket final. But at eight in the morning it was ' +
                `${gap(0, 0, 'pouring with rain')} and the pitch was under water. ` +
                `Our coach rang everybody and said that they had to ${gap(0, 1, 'put off')} the match.<br>` +
                'On Sunday the sun was out again. Both teams were there at nine, and even my grandfather ' +
                `${gap(0, 2, 'turned up')} with his old radio and a bag of peanuts.`,
              answer: [
                ['btn_0_0', 'pouring with rain'],
                ['btn_0_1', 'put off'],
                ['btn_0_2', 'turned up'],
              ],
              words_audio: ['pouring-with-rain.mp3', 'put-off.mp3', 'turned-up.mp3'],
              words_meaning: [
                'raining very hard|Take an umbrella. It is pouring with rain!',
                'to move something to a later day|Do not put off your homework.',
                'came, often as a surprise|Ten more guests turned up.',
              ],
              meanings_audio: ['raining-very-hard.mp3', 'to-move-something-to-a-later-day.mp3', ''],
              words_style: [{ color: '#0d47a1' }, { color: '#0d47a1' }, { color: '#0d47a1' }],
              media: media(),
            },
          ],
        },
      },
    },
  },
}
