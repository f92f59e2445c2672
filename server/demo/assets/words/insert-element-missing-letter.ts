/*
 * Describes a spelling exercise as plain data: three words that lack a vowel, the five vowels to
 * choose from, and the completed word.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * With splitByWords false the missing piece is a single letter: 'ct' with "a" after the "c"
 * becomes 'cat'. The picture is needed to settle the answer, since "o" or "u" in the same place
 * would make "cot" or "cut", and those are not among the possibilities.
 */
export const missingLetter: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000701',
  asset_name: 'One letter is missing',
  tags: ['A1', 'spelling'],
  content: {
    content: {
      info: { asset_type_alias: 'IE', duration: '01:00' },
      epage: {
        instruction: { text: 'Look at each picture and put in the missing letter.', media: media() },
        global_object: { media: { audio: 'put-in-the-missing-letter.mp3' } },
        options: {
          splitByWords: false,
          question: { text: '', media: media() },
          content: [
            {
              text: 'ct',
              answer: { option_collection: ['a', 'e', 'i', 'o', 'u'], possibilities: ['cat'] },
              media: media({ image: 'cat.svg' }),
            },
            {
              text: 'fsh',
              answer: { option_collection: ['a', 'e', 'i', 'o', 'u'], possibilities: ['fish'] },
              media: media({ image: 'fish.svg' }),
            },
            {
              text: 'gat',
              answer: { option_collection: ['a', 'e', 'i', 'o', 'u'], possibilities: ['goat'] },
              media: media({ image: 'goat.svg' }),
            },
          ],
        },
      },
    },
  },
}
