/*
 * Describes a syllable exercise as plain data, with words typed with hyphens at their breaks and
 * turned by a small helper into text, key and media.
 */
import { type DemoAsset, media } from '../demo-asset'
import { brokenAt } from './broken-at'

/**
 * For 'um-brel-la' this gives the text 'umbrella' and the answer [1, 5], the positions of the "m"
 * and of the first "l".
 */
const word = (syllables: string, image: string, onCorrect: string) => {
  const { text, answer } = brokenAt('-', syllables)
  // The audio name is built from the text without hyphens, so 'um-brel-la' needs a recording
  // called umbrella.mp3.
  return { text, answer, reason: { onCorrect }, media: media({ image, audio: `${text}.mp3` }) }
}

export const clapTheWord: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041204',
  asset_name: 'Clap the word',
  tags: ['A1', 'syllables'],
  content: {
    content: {
      info: { asset_type_alias: 'SB', duration: '02:00', break_by_word: 0 },
      epage: {
        instruction: {
          text: 'Listen and clap. Press the dot where one syllable ends and the next begins.',
          media: media(),
        },
        global_object: { media: { audio: 'listen-and-clap.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            word('rab-bit', 'rabbit.svg', 'Two claps. The word breaks between the two b’s.'),
            word('mon-key', 'monkey.svg', 'Two claps. Each has one vowel sound.'),
            word('um-brel-la', 'umbrella.svg', 'Three claps, and the second is the loudest.'),
          ],
        },
      },
    },
  },
}
