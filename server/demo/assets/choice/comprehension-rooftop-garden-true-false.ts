/*
 * Asks for a true or false verdict on four sentences about the shared text, which it imports
 * instead of copying.
 */
import { type DemoAsset, media } from '../demo-asset'
import { rooftopGarden, rooftopGardenUids } from '../rooftop-garden'

/**
 * Its alias COMP is that of the multiple choice on the same text, so the alias alone does not tell
 * the two apart; asset_subtype differs. Here each item is judged by itself, and two are true: the
 * buckets and the umbrellas. A change to the shared text can turn these answers wrong.
 */
export const rooftopGardenTrueFalse: DemoAsset = {
  asset_uid: rooftopGardenUids.trueFalse,
  asset_name: 'The rooftop garden: did it happen?',
  tags: ['B1', 'reading'],
  content: {
    content: {
      info: {
        asset_type_alias: 'COMP',
        asset_subtype: '4b5cb5e4-7b7e-4e2d-be06-abe98dfdc495',
        state_pair: '1',
        duration: '02:00',
      },
      epage: {
        instruction: {
          text: 'Read the text again. Did it happen like this?',
          media: media({ article: rooftopGarden }),
        },
        options: {
          is_child: true,
          reference_assets: [{ value: rooftopGardenUids.reading }],
          question: { text: '', media: media() },
          content: [
            { text: 'The pupils planted vegetables in old buckets.', answer: true, media: media() },
            { text: 'The first leaves came up after two days.', answer: false, media: media() },
            { text: 'Umbrellas kept the heavy rain off the plants.', answer: true, media: media() },
            { text: 'The pupils sold their vegetables at the market.', answer: false, media: media() },
          ],
        },
      },
    },
  },
}
