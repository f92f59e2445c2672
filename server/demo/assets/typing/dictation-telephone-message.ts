/*
 * Describes a dictation of a whole message as plain data, cut into three sentences that have a
 * recording each and are listed in the order of the message.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * The autoMode value is the string 'false', which counts as true in a plain condition, so it has
 * to be compared as text. The picture belongs to the instruction and the sentences have only
 * sound.
 */
export const telephoneMessage: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001102',
  asset_name: 'A message from the dentist',
  tags: ['B1', 'listening', 'writing'],
  content: {
    content: {
      info: { asset_type_alias: 'DIC', duration: '03:00' },
      epage: {
        instruction: {
          text: 'Your mother is at work. Listen to the message and write it down for her.',
          media: media({ image: 'telephone.svg' }),
        },
        options: {
          autoMode: 'false',
          question: { text: '', media: media() },
          content: [
            {
              text: 'Good afternoon, this is the dentist in Station Road.',
              media: media({ audio: 'this-is-the-dentist.mp3' }),
            },
            {
              text: 'The appointment for your son is on Thursday at half past ten.',
              media: media({ audio: 'the-appointment-is-on-thursday.mp3' }),
            },
            {
              text: 'Please ring us if he cannot come.',
              media: media({ audio: 'please-ring-us.mp3' }),
            },
          ],
        },
      },
    },
  },
}
