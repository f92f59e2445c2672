import { matAssignment, matQuiz, matSchedule, matSchool, matYoutubeSearchedFor } from '@quasar/extras/material-icons'
import { mdiAccountSettings, mdiBook } from '@quasar/extras/mdi-v7'

/** What is counted looks the same on every dashboard, and as it does in the menu. */
export const looks = {
  trainers: { icon: mdiAccountSettings, colour: 'var(--teal)' },
  learners: { icon: matSchool, colour: 'var(--blue)' },
  tasks: { icon: mdiBook, colour: 'var(--pink)' },
  assignments: { icon: matAssignment, colour: 'var(--green)' },
  evaluations: { icon: matYoutubeSearchedFor, colour: 'var(--ochre)' },
  questions: { icon: matQuiz, colour: 'var(--violet)' },
  trainerHours: { icon: matSchedule, colour: 'var(--teal)' },
  learnerHours: { icon: matSchedule, colour: 'var(--blue)' },
}
