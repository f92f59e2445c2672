/*
 * Lets the learner watch a film and judge five sentences about how a sunflower grows.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The film belongs to the instruction, so it serves all the sentences, which have no media of
 * their own. Other demo assets name the same file, from-seed-to-sunflower.mp4, so a new cut of it
 * also affects them.
 */
export const seedToSunflower: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000201',
  asset_name: 'From seed to sunflower',
  tags: ['A2', 'nature'],
  content: {
    content: {
      info: { asset_type_alias: 'TF', state_pair: '', duration: '01:30' },
      epage: {
        instruction: {
          text: 'Watch the film. Are the sentences true or false?',
          media: media({ image: 'sunflower.svg', video: 'from-seed-to-sunflower.mp4' }),
        },
        global_object: { media: { audio: 'watch-the-film.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            { text: 'A seed needs soil and water.', answer: true, media: media() },
            { text: 'The leaves come before the root.', answer: false, media: media() },
            { text: 'The leaves grow towards the light.', answer: true, media: media() },
            { text: 'The flower has new seeds in it.', answer: true, media: media() },
            { text: 'A sunflower opens after one day.', answer: '', media: media() },
          ],
        },
      },
    },
  },
}
