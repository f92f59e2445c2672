/*
 * Defines a gap-filling exercise on prepositions, where each gap brings its own list of three
 * choices. The sentence text marks the gaps through gap, and answer holds the choices in the same
 * order, so the two have to be changed together.
 */
import { type DemoAsset, gap, media } from '../demo-asset'

/**
 * The second sentence has two gaps, so its answer has two lists: gap(1, 0, 'on') goes with
 * answer[0] and gap(1, 1, 'at') with answer[1]. Swapping the lists would make "at Saturdays"
 * right. A list may hold more than one right word: in the last sentence both "before" and "by"
 * have status true, though gap is given only "before".
 */
export const atOnIn: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000404',
  asset_name: 'At, on or in?',
  tags: ['A2', 'prepositions'],
  content: {
    content: {
      info: { asset_type_alias: 'FIB', asset_subtype: '26c427b4-dbd2-4041-afe2-19b7c448b4bf', duration: '01:30' },
      epage: {
        instruction: { text: 'Choose the right word for each gap.', media: media({ image: 'calendar.svg' }) },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              text: `Our summer holidays begin ${gap(0, 0, 'in')} <b>May</b>.`,
              answer: [
                [
                  { value: 'in', status: true },
                  { value: 'on', status: false },
                  { value: 'at', status: false },
                ],
              ],
              media: media(),
            },
            {
              text:
                `We play cricket ${gap(1, 0, 'on')} <b>Saturdays</b> ` +
                `${gap(1, 1, 'at')} <b>half</b> <b>past</b> <b>four</b>.`,
              answer: [
                [
                  { value: 'in', status: false },
                  { value: 'on', status: true },
                  { value: 'at', status: false },
                ],
                [
                  { value: 'in', status: false },
                  { value: 'on', status: false },
                  { value: 'at', status: true },
                ],
              ],
              media: media(),
            },
            {
              text: `Be home ${gap(2, 0, 'before')} <b>dark</b>, please.`,
              answer: [
                [
                  { value: 'before', status: true },
                  { value: 'by', status: true },
                  { value: 'on', status: false },
                ],
              ],
              media: media(),
            },
          ],
        },
      },
    },
  },
}
