/*
 * Hides five adjectives as marked words in a running text and lists them again as the answers.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * Each word stands twice, and the two must agree: gap(0, 3, 'old') writes a marker with the id
 * btn_0_3, and the pair ['btn_0_3', 'old'] names it in the answers. The first number is the item,
 * 0 as there is only one, and the second counts the words from 0.
 */
export const newNeighbour: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000901',
  asset_name: 'The new neighbour',
  tags: ['A2', 'adjectives'],
  content: {
    content: {
      info: { asset_type_alias: 'OO', duration: '01:30' },
      epage: {
        instruction: {
          text: 'Find the five adjectives: the words that tell us what somebody or something is like.',
          media: media({ image: 'dog.svg' }),
        },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text:
                `A ${gap(0, 0, 'friendly')} man has moved into the house next to ours. He has a ` +
                `${gap(0, 1, 'small')} dog with ${gap(0, 2, 'brown')} ears. Every evening they walk to the ` +
                `${gap(0, 3, 'old')} bridge, and the dog barks at the ${gap(0, 4, 'noisy')} buses.`,
              answer: [
                ['btn_0_0', 'friendly'],
                ['btn_0_1', 'small'],
                ['btn_0_2', 'brown'],
                ['btn_0_3', 'old'],
                ['btn_0_4', 'noisy'],
              ],
              showmedia: { audio: 'the-new-neighbour.mp3' },
              media: media(),
            },
          ],
        },
      },
    },
  },
}
