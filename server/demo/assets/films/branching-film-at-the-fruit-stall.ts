/*
 * Describes a film that stops twice and offers two fruits each time.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The film and its stops are in preference, and options stays empty. A stop has its time as a
 * clock string, its actions a bare number in pause_time. The numbers rise through the film, 5, 7,
 * 12, then 22, 24, 29, so a new cut means going through all of them.
 */
export const atTheFruitStall: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002903',
  asset_name: 'What does Meera buy?',
  tags: ['A1', 'listening'],
  content: {
    content: {
      info: { asset_type_alias: 'CP', duration: '01:00' },
      epage: {
        instruction: { text: 'Watch the film. When it stops, touch the right fruit.', media: media() },
        preference: {
          canvas_video: 'at-the-fruit-stall.mp4',
          poster: '',
          pauses: [
            {
              time: '00:00:05',
              svg: 'banana-or-apple.svg',
              actions: [
                { id: 'apple', pause_time: 7 },
                { id: 'banana', pause_time: 12 },
              ],
            },
            {
              time: '00:00:22',
              svg: 'grapes-or-watermelon.svg',
              actions: [
                { id: 'grapes', pause_time: 24 },
                { id: 'watermelon', pause_time: 29 },
              ],
            },
          ],
          controls: { control_bar: { time: true, play_pause_button: true, volume_button: true } },
        },
        options: {},
      },
    },
  },
}
