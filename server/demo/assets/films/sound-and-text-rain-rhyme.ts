/*
 * Plays a recorded rhyme with its words and a poster beside it.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * One entry for each line of the rhyme; each becomes an object with a text in the article. The
 * recording says the same words, so a change here needs a new one.
 */
const LINES = ['Rain on the green grass,', 'Rain on the tree,', 'Rain on the housetop,', 'But not on me!']

/**
 * tracks is empty, so no cues are set for the sound.
 */
export const rainRhyme: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002902',
  asset_name: 'A rhyme for a rainy day',
  tags: ['A1', 'listening'],
  content: {
    content: {
      info: { asset_type_alias: 'MEDIA', duration: '01:00' },
      epage: {
        instruction: {
          text: 'Listen to the rhyme, and say it too.',
          media: media({ audio: 'rain-on-the-green-grass.mp3', article: LINES.map((text) => ({ text })) }),
        },
        preference: {
          controls: {
            show_control_bar: true,
            control_bar: { play_pause_button: true, stop_button: true, time: true, speed_button: true },
          },
          tracks: [],
          poster: 'rainy-day.svg',
        },
        options: {},
      },
    },
  },
}
