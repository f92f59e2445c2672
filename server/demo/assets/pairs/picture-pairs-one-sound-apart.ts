/*
 * Defines an exercise in which a word is shown with two pictures and the learner ticks the one
 * that fits. The words in each pair differ by a single sound. Their uids come from the shared word
 * list, so the entries point to words instead of repeating them.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * The answer counts the pictures: 0 means media, 1 means secondary_media. For "sheep" the ship
 * comes first and the ewe second, so it is 1. It is no index into words, whose order may differ:
 * for "cap" the answer is 0, yet words[0] is the cup. Swapping two pictures means changing the
 * answer as well.
 */
export const oneSoundApart: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001302',
  asset_name: 'One sound apart',
  tags: ['A1', 'vocabulary', 'sounds'],
  content: {
    content: {
      info: { asset_type_alias: 'AVP', duration: '01:30' },
      epage: {
        instruction: { text: 'Read the word, look at both pictures and tick the right one.', media: media() },
        options: {
          question: { text: '', media: media() },
          action: { media_pair: 'image' },
          common_text: [{ text: 'Press a word card to hear the word.', richtext: [] }],
          bottom_text: [],
          content: [
            {
              text: 'goat',
              media: media({ image: 'goat.svg' }),
              secondary_media: media({ image: 'coat.svg' }),
              answer: 0,
              words: [words.goat.uid, words.coat.uid],
              phonetics: [],
              phonetic_text: [{ text: '/\\u0261\\u0259\\u028at/', media: { audio: 'goat.mp3' }, richtext: [] }],
              extra_words: [],
            },
            {
              text: 'sheep',
              media: media({ image: 'ship.svg' }),
              secondary_media: media({ image: 'ewe.svg' }),
              answer: 1,
              words: [words.ship.uid, words.sheep.uid],
              phonetics: [],
              phonetic_text: [{ text: '/\\u0283i\\u02d0p/', media: { audio: 'sheep.mp3' }, richtext: [] }],
              extra_words: [],
            },
            {
              text: 'cap',
              media: media({ image: 'billed-cap.svg' }),
              secondary_media: media({ image: 'hot-beverage.svg' }),
              answer: 0,
              words: [words.cup.uid, words.cap.uid],
              phonetics: [],
              phonetic_text: [{ text: '/k\\u00e6p/', media: { audio: 'cap.mp3' }, richtext: [] }],
              extra_words: [],
            },
          ],
        },
      },
    },
  },
}
