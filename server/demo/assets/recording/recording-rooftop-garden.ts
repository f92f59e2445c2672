/*
 * Describes a read-aloud exercise as plain data, made of three sentences with a recording each,
 * and ties it by uid to the two comprehension exercises on the same story.
 */
import { type DemoAsset, media } from '../demo-asset'
import { rooftopGardenUids } from '../rooftop-garden'

/**
 * The uids come from the shared table, so this module can name the two comprehension exercises
 * without importing them. The sentences are shortened copies, not slices of the passage: the first
 * one drops "Last June", for instance. An edit to the passage therefore has to be repeated here by
 * hand.
 */
export const rooftopGardenReading: DemoAsset = {
  asset_uid: rooftopGardenUids.reading,
  asset_name: 'The rooftop garden: read aloud',
  tags: ['B1', 'reading', 'speaking'],
  content: {
    content: {
      info: { asset_type_alias: 'REC', duration: '03:00' },
      epage: {
        instruction: {
          text: 'Choose a sentence, listen to it and then read it aloud.',
          media: media({ image: 'rooftop-garden.svg' }),
        },
        options: {
          is_parent: true,
          reference_assets: [{ value: rooftopGardenUids.multipleChoice }, { value: rooftopGardenUids.trueFalse }],
          question: { text: '', media: media() },
          content: [
            {
              option_list: false,
              text: 'The pupils of Class 6 carried forty old buckets up to the roof of their school.',
              media: media({ audio: 'the-pupils-carried-forty-buckets.mp3' }),
            },
            {
              text: 'Meera\\u2019s grandmother showed them how to mix soil with dry leaves.',
              media: media({ audio: 'grandmother-showed-them.mp3' }),
            },
            {
              text: 'One Monday morning, Samuel saw the first green leaves.',
              media: media({ audio: 'samuel-saw-the-first-leaves.mp3' }),
            },
          ],
        },
      },
    },
  },
}
