/*
 * Defines an exercise in putting the five steps of a recipe in order.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The steps are written in their right order, and map stores each one's index as its answer:
 * cutting the lemons gets 0, pouring gets 4. Moving a line here therefore changes the solution
 * too.
 */
export const makingLemonade: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041203',
  asset_name: 'How to make lemonade',
  tags: ['A2', 'sequence'],
  content: {
    content: {
      info: { asset_type_alias: 'RTS', duration: '02:00' },
      epage: {
        instruction: { text: 'How do you make lemonade? Put the steps in the right order.', media: media() },
        global_object: { media: { audio: 'put-the-steps-in-the-right-order.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            'First, cut two lemons in half.',
            'Then squeeze their juice into a jug.',
            'Add cold water and sugar to the juice.',
            'Stir until the sugar is gone.',
            'Finally, pour the lemonade into glasses.',
          ].map((text, answer) => ({ text, media: media(), answer })),
        },
      },
    },
  },
}
