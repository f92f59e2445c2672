/*
 * Describes a film with a pause for speaking after each of its four sentences. The pauses are cues
 * of a captions track whose text is empty.
 */
import { type DemoAsset, media } from '../demo-asset'

/** From the silence after a sentence to the next shot. */
const cue = (start: string, end: string) => ({ start: `00:00:${start}`, end: `00:00:${end}`, text: '', on_exit: '' })

/**
 * cue('03.5', '04.2') runs from 00:00:03.5 to 00:00:04.2, and the other three also last 0.7
 * seconds. The helper sets hours and minutes to zero, so it serves only the first minute, with
 * seconds in two digits. The times fit this film alone.
 */
export const sayItAfterMe: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002901',
  asset_name: 'Watch and say: a sunflower grows',
  tags: ['A2', 'listening'],
  content: {
    content: {
      info: { asset_type_alias: 'MEDIA', duration: '02:00' },
      epage: {
        instruction: {
          text: 'The film stops after every sentence. Say it, then play on.',
          media: media({ video: 'from-seed-to-sunflower.mp4' }),
        },
        preference: {
          controls: {
            show_control_bar: true,
            control_bar: {
              play_pause_button: true,
              stop_button: true,
              skip: true,
              time: true,
              speed_button: true,
              volume_button: true,
              mute_button: true,
            },
          },
          tracks: [
            {
              track: { kind: 'captions', label: 'Sentences', lang: 'en', mode: 'showing' },
              cues: [cue('03.5', '04.2'), cue('08.3', '09.0'), cue('12.5', '13.2'), cue('16.5', '17.2')],
            },
          ],
          poster: '',
        },
        options: {},
      },
    },
  },
}
