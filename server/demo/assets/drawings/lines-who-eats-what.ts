/*
 * Presents a drawing in which animals are to be joined to their food.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The record has no answer field: it names the drawing but does not say which pairs belong
 * together. The item's text tells how to draw a line and rub it out, the instruction what the task
 * is.
 */
export const whoEatsWhat: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002802',
  asset_name: 'Who eats what?',
  tags: ['A1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'INTERACT', asset_subtype: '2c72b2ab-a0a4-447e-951c-b6f30e1b474a', duration: '02:00' },
      epage: {
        instruction: { text: 'Join each animal to its food.', media: media() },
        global_object: { media: { audio: 'join-each-animal-to-its-food.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'Touch an animal, then its food. To rub a line out, touch it twice.',
              media: media({ image: 'who-eats-what.svg' }),
            },
          ],
        },
      },
    },
  },
}
