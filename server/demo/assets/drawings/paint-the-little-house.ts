/*
 * Presents a drawing to be coloured as a short text says.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The text is the task itself: sun yellow, tree green, roof red, door blue. No answers are listed
 * in the record, so the sentences and the drawing must be kept in step by hand.
 */
export const littleHouse: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002801',
  asset_name: 'Paint the little house',
  tags: ['A1', 'reading'],
  content: {
    content: {
      info: { asset_type_alias: 'INTERACT', asset_subtype: '64c82dec-76b6-4aa1-83eb-4413fbd41b90', duration: '02:00' },
      epage: {
        instruction: { text: 'Read and paint. Choose a colour, then touch the picture.', media: media() },
        global_object: { media: { audio: 'read-and-paint.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: 'The sun is yellow and the tree is green. The roof is red. The door is blue.',
              media: media({ image: 'paint-the-little-house.svg' }),
            },
          ],
        },
      },
    },
  },
}
