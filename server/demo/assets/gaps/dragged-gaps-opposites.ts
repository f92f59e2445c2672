/*
 * Defines a gap-filling exercise of two sentences, each with one gap and its own pair of words.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * In gap(item, place, word) the first number is the sentence's position in content and the second
 * is the gap's position in that sentence, which also picks the list in answer. So gap(1, 0, 'hot')
 * belongs to content[1].answer[0]. Each list holds one right word and one wrong one: four words
 * for two gaps, which is why the instruction can say that two are left over.
 */
export const opposites: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000403',
  asset_name: 'Too small, too hot',
  tags: ['A1', 'adjectives'],
  content: {
    content: {
      info: { asset_type_alias: 'FIB', asset_subtype: 'c33b4b2d-629e-49c8-893d-71a137b348f3', duration: '01:00' },
      epage: {
        instruction: { text: 'Drag the right words into the gaps. Two words are left over.', media: media() },
        global_object: { media: { audio: 'drag-the-right-words.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: `My old shoes are too small. I need ${gap(0, 0, 'new')} ones.`,
              answer: [
                [
                  { value: 'new', status: true },
                  { value: 'tall', status: false },
                ],
              ],
              media: media({ image: 'running-shoe.svg' }),
            },
            {
              text: `Please wait. The soup is still ${gap(1, 0, 'hot')}.`,
              answer: [
                [
                  { value: 'hot', status: true },
                  { value: 'short', status: false },
                ],
              ],
              media: media({ image: 'steaming-bowl.svg' }),
            },
          ],
        },
      },
    },
  },
}
