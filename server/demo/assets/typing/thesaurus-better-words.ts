/*
 * Describes a synonym exercise as plain data: three common words with a picture each, and the
 * other words that may be written for them.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * NumberOfAnswers says how many words are asked for and answer lists all that are accepted, so the
 * list must be at least that long: for 'big' it is two out of seven, for 'fast' one out of four.
 * The accepted words are in small letters, as the instruction demands.
 */
export const betterWords: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001201',
  asset_name: 'More than big and happy',
  tags: ['B1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'THESAURUS', duration: '1:02' },
      epage: {
        instruction: { text: 'Write other words that mean nearly the same. Use small letters.', media: media() },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'big',
              NumberOfAnswers: 2,
              answer: ['large', 'huge', 'great', 'enormous', 'giant', 'gigantic', 'massive'],
              media: media({ image: 'elephant.svg' }),
            },
            {
              text: 'happy',
              NumberOfAnswers: 2,
              answer: ['glad', 'cheerful', 'content', 'pleased', 'delighted', 'joyful', 'merry'],
              media: media({ image: 'grinning-face.svg' }),
            },
            {
              text: 'fast',
              NumberOfAnswers: 1,
              answer: ['quick', 'rapid', 'speedy', 'swift'],
              media: media({ image: 'racing-car.svg' }),
            },
          ],
        },
      },
    },
  },
}
