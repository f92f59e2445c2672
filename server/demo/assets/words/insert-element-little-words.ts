/*
 * Describes a grammar exercise as plain data: three sentences that lack a word, three little words
 * to choose from for each, and the completed sentence.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * An entry is solved by a choice and a place together: "to" put after "walk" turns the first text
 * into its possibility. That possibility repeats the whole sentence, so an edit to text must be
 * made there too. With splitByWords true the missing piece is a word, not a letter.
 */
export const littleWords: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000702',
  asset_name: 'A little word is missing',
  tags: ['A2', 'grammar'],
  content: {
    content: {
      info: { asset_type_alias: 'IE', duration: '01:30' },
      epage: {
        instruction: { text: 'Each sentence needs one more word. Put it where it belongs.', media: media() },
        options: {
          splitByWords: true,
          question: { text: '', media: media() },
          content: [
            {
              text: 'We walk school every morning.',
              answer: { option_collection: ['to', 'at', 'of'], possibilities: ['We walk to school every morning.'] },
              media: media({ image: 'school.svg' }),
            },
            {
              text: 'Take umbrella with you, Zoya.',
              answer: { option_collection: ['a', 'an', 'some'], possibilities: ['Take an umbrella with you, Zoya.'] },
              media: media({ image: 'umbrella.svg' }),
            },
            {
              text: 'My brother is good drawing.',
              answer: { option_collection: ['in', 'at', 'on'], possibilities: ['My brother is good at drawing.'] },
              media: media({ image: 'artist-palette.svg' }),
            },
          ],
        },
      },
    },
  },
}
