/*
 * Describes a sorting exercise as plain data: three boxes, and the eight words that belong in
 * them.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * The grouping is itself the answer key: a word belongs in the box that lists its uid. Each uid
 * stands in one box only, which keeps the sorting unambiguous; a word listed twice would have two
 * right places.
 */
export const fruitOrVegetable: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041208',
  asset_name: 'Fruit, vegetable or animal?',
  tags: ['A1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'WORDGROUP', duration: '02:00' },
      epage: {
        instruction: { text: 'Choose a box, then press the words that belong in it.', media: media() },
        global_object: { media: { audio: 'choose-a-box-then-press-the-words.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            { text: 'Fruit', words: [words.mango.uid, words.banana.uid, words.grapes.uid] },
            { text: 'Vegetables', words: [words.carrot.uid, words.onion.uid, words.potato.uid] },
            { text: 'Animals', words: [words.goat.uid, words.sheep.uid] },
          ],
        },
      },
    },
  },
}
