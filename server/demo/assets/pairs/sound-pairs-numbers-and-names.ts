/*
 * Defines a listening exercise in which two recordings differ in one word and the learner ticks
 * the one that matches the sentence. It has the same shape as a picture pair, but media_pair is
 * 'audio' and both media fields hold sounds. A line of rich text at the bottom gives a hint on
 * stress.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * An answer of 0 means the recording in media, 1 the one in secondary_media. It occurs as a number
 * and as a string, so a strict comparison with a number would miss '0' and '1'. The order of words
 * does not have to follow the recordings: in the last item "sheep" is heard first, but words
 * begins with the ship.
 */
export const numbersAndNames: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001301',
  asset_name: 'What did she say?',
  tags: ['A2', 'listening', 'sounds'],
  content: {
    content: {
      info: { asset_type_alias: 'AVP', duration: '02:00' },
      epage: {
        instruction: { text: 'Play both recordings. Tick the one that says the sentence.', media: media() },
        global_object: { media: { audio: 'tick-the-one-that-says-the-sentence.mp3' } },
        options: {
          question: { text: '', media: media() },
          action: { media_pair: 'audio' },
          common_text: [],
          bottom_text: [
            {
              text: '',
              richtext: [
                { word: 'Thirteen', beautify: 'bold' },
                { word: 'is strong at its end,', beautify: 'none' },
                { word: 'thirty', beautify: 'bold' },
                { word: 'at its beginning.', beautify: 'none' },
              ],
            },
          ],
          content: [
            {
              text: 'There are thirty children in my class.',
              media: media({ audio: 'thirteen-children.mp3' }),
              secondary_media: media({ audio: 'thirty-children.mp3' }),
              answer: 1,
              words: [words.thirteen.uid, words.thirty.uid],
              phonetics: [],
              extra_words: [],
            },
            {
              text: 'She bought a coat at the market.',
              media: media({ audio: 'she-bought-a-coat.mp3' }),
              secondary_media: media({ audio: 'she-bought-a-goat.mp3' }),
              answer: '0',
              words: [words.coat.uid, words.goat.uid],
              phonetics: [],
              extra_words: [],
            },
            {
              text: 'Look at that big ship!',
              media: media({ audio: 'look-at-that-big-sheep.mp3' }),
              secondary_media: media({ audio: 'look-at-that-big-ship.mp3' }),
              answer: '1',
              words: [words.ship.uid, words.sheep.uid],
              phonetics: [],
              extra_words: [],
            },
          ],
        },
      },
    },
  },
}
