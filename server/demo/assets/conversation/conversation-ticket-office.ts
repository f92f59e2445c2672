/*
 * Plays a talk at a ticket office in three turns: the man speaks, the learner picks one of three
 * replies, and a reason comments on the choice. The film of the scene stands beside the turns in
 * the options, while each turn has its own recording of the man's line.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Every turn has exactly one true reply, in second, first and third place. In the second turn
 * "Yes, please." is marked false, and onInCorrect explains that he offers two kinds of ticket. The
 * reason belongs to the turn, so both wrong replies share one text and it has to fit either. The
 * turns follow each other as one talk: the tickets asked for in the first are what the second is
 * about, so they cannot be reordered.
 */
export const ticketOffice: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001001',
  asset_name: 'At the ticket office',
  tags: ['A2', 'everyday English'],
  content: {
    content: {
      info: { asset_type_alias: 'CB', duration: '02:00' },
      epage: {
        instruction: {
          text: 'You are at the railway station with your aunt. Choose your replies.',
          media: media({ image: 'ticket-office.svg' }),
        },
        options: {
          showmedia: { video: 'at-the-ticket-office.mp4' },
          question: { text: '', media: media() },
          content: [
            {
              text: 'Good morning. Can I help you?',
              media: media({ audio: 'can-i-help-you.mp3' }),
              answer: [
                { text: 'I am fine, thank you.', answer: false },
                { text: 'Yes, please. Two tickets to Jaipur.', answer: true },
                { text: 'Give me tickets.', answer: false },
              ],
              reason: {
                onCorrect: 'You say how many tickets you need, and where you are going.',
                onInCorrect: 'The man wants to know what you need. Answer him politely.',
              },
            },
            {
              text: 'Single or return?',
              media: media({ audio: 'single-or-return.mp3' }),
              answer: [
                { text: 'Return, please. We are coming back on Sunday.', answer: true },
                { text: 'Yes, please.', answer: false },
                { text: '', answer: false },
              ],
              reason: {
                onCorrect: 'With a return ticket you can travel there and back.',
                onInCorrect: 'He offers you two kinds of ticket. Choose one of them.',
              },
            },
            {
              text: 'Here you are. The train leaves from platform three.',
              media: media({ audio: 'the-train-leaves-from-platform-three.mp3' }),
              answer: [
                { text: 'Platform three is a number.', answer: false },
                { text: 'You are welcome.', answer: false },
                { text: 'Thank you very much. Goodbye!', answer: true },
              ],
              reason: { onCorrect: '', onInCorrect: 'He has helped you. What do you say now?' },
            },
          ],
        },
      },
    },
  },
}
