/*
 * Defines a word-order exercise made from one sentence with a picture and a recording.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Only the finished sentence is stored, so its own word order is the solution and there is no
 * separate answer to keep in step.
 */
export const bedtimeStory: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000601',
  asset_name: 'A story before bed',
  tags: ['A1', 'word order'],
  content: {
    content: {
      info: { asset_type_alias: 'JW', duration: '01:00' },
      epage: {
        instruction: { text: 'Put the words in the right order. The recording helps you.', media: media() },
        global_object: { media: { audio: 'put-the-words-in-the-right-order.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'My grandmother tells us a story every night.',
              media: media({ image: 'old-woman-medium.svg', audio: 'my-grandmother-tells-us-a-story.mp3' }),
            },
          ],
        },
      },
    },
  },
}
