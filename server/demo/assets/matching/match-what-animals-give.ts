/*
 * Defines a matching exercise that pairs four animals with what they give, both sides being built
 * by one helper.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Cards belong together when they carry the same pair number, whatever their places in the lists.
 * A card with an image gets no sound; without one, the sound is named after the text, so entry(0,
 * 'milk') yields milk.mp3 and answer [0].
 */
const entry = (pair: number, text: string, image = '') => ({
  text,
  media: media(image ? { image } : { audio: `${text}.mp3` }),
  answer: [pair],
})

export const whatAnimalsGive: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041201',
  asset_name: 'What do we get from them?',
  tags: ['A1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'MATCH', duration: '02:00' },
      epage: {
        instruction: { text: 'Move the cards on the right until each is beside its animal.', media: media() },
        global_object: { media: { audio: 'move-the-cards-on-the-right.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: {
            sideA: [
              entry(0, 'a cow', 'cow.svg'),
              entry(1, 'a hen', 'chicken.svg'),
              entry(2, 'a sheep', 'ewe.svg'),
              entry(3, 'a bee', 'honeybee.svg'),
            ],
            sideB: [entry(0, 'milk'), entry(1, 'eggs'), entry(2, 'wool'), entry(3, 'honey')],
          },
        },
      },
    },
  },
}
