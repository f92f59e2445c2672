/*
 * Asks one question about a text that several assets share, with four answers to choose from. The
 * text and the uids come from one module, so the exercises cannot disagree about them.
 */
import { type DemoAsset, media } from '../demo-asset'
import { rooftopGarden, rooftopGardenUids } from '../rooftop-garden'

/**
 * The text is carried in the instruction as an article, while reference_assets names the reading
 * asset by uid: the learner has the text at hand, and the link to its source is kept. Only the
 * third answer is true.
 */
export const rooftopGardenChoice: DemoAsset = {
  asset_uid: rooftopGardenUids.multipleChoice,
  asset_name: 'The rooftop garden: what did they buy?',
  tags: ['B1', 'reading'],
  content: {
    content: {
      info: { asset_type_alias: 'COMP', asset_subtype: '25995fff-7016-4b0d-9a82-75d8e39ae662', duration: '02:00' },
      epage: {
        instruction: { text: 'Read the text and choose the right answer.', media: media({ article: rooftopGarden }) },
        options: {
          is_child: true,
          reference_assets: [{ value: rooftopGardenUids.reading }],
          question: { text: 'What did the class buy with the money from the vegetables?', media: media() },
          content: [
            { text: 'sweets for everybody', answer: false, media: media() },
            { text: 'new umbrellas', answer: false, media: media() },
            { text: 'seeds and a bowl of water for the birds', answer: true, media: media() },
            { text: 'a present for Meera\\u2019s grandmother', answer: false, media: media() },
          ],
        },
      },
    },
  },
}
