/*
 * Asks for two right answers out of five, so a single choice cannot solve it.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The answers are strings here, not booleans. 'false' is a non-empty string and counts as true in
 * a plain condition, so code that reads them has to compare the value. Mangoes and coconuts are
 * the two that the instruction promises.
 */
export const foodFromTrees: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000102',
  asset_name: 'Food that grows on trees',
  tags: ['A1', 'food'],
  content: {
    content: {
      info: { asset_type_alias: 'MC', duration: '00:40' },
      epage: {
        instruction: { text: 'Choose the two right answers.', media: media({ image: 'deciduous-tree.svg' }) },
        global_object: { media: { audio: 'choose-the-two-right-answers.mp3' } },
        options: {
          question: { text: 'Which two of these grow on a tree?', media: media() },
          content: [
            { text: 'mangoes', answer: 'true', media: media({ image: 'mango.svg' }) },
            { text: 'carrots', answer: 'false', media: media({ image: 'carrot.svg' }) },
            { text: 'coconuts', answer: 'true', media: media({ image: 'coconut.svg' }) },
            { text: 'potatoes', answer: 'false', media: media({ image: 'potato.svg' }) },
            { text: 'onions', answer: '', media: media({ image: 'onion.svg' }) },
          ],
        },
      },
    },
  },
}
