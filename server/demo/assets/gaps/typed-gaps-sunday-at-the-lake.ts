/*
 * Defines a gap-filling exercise in the past tense, with two sentences of two gaps each.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * Each gap has a list of accepted answers, found by the second number given to gap. For gap(1, 1,
 * "didn't keep") that is content[1].answer[1], which accepts the short form and "did not keep".
 * Both are entries of one list; as two lists they would stand for two gaps. With case_sensitive at
 * 0, capitals are not part of the task here.
 */
export const sundayAtTheLake: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000401',
  asset_name: 'A Sunday at the lake',
  tags: ['A2', 'past tense'],
  content: {
    content: {
      info: { asset_type_alias: 'FIB', asset_subtype: '', case_sensitive: 0, duration: '02:00' },
      epage: {
        instruction: { text: 'Write the verbs in the past tense.', media: media() },
        global_object: { media: { audio: 'write-the-verbs-in-the-past-tense.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text:
                `On Sunday we ${gap(0, 0, 'went')} (go) to the lake and ` +
                `${gap(0, 1, 'sat')} (sit) under a big tree.`,
              answer: [[{ value: 'went', status: true }], [{ value: 'sat', status: true }]],
              media: media({ image: 'national-park.svg' }),
            },
            {
              text:
                `My brother ${gap(1, 0, 'caught')} (catch) a fish, but he ` +
                `${gap(1, 1, "didn't keep")} (not keep) it.`,
              answer: [
                [{ value: 'caught', status: true }],
                [
                  { value: "didn't keep", status: true },
                  { value: 'did not keep', status: true },
                ],
              ],
              media: media({ image: 'fishing-pole.svg' }),
            },
          ],
        },
      },
    },
  },
}
