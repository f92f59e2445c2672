/*
 * Describes the tiles of the landing page as data: each joins a look, a counting function and the
 * lines of text beside the figure, or names the role whose hours it shows. Nothing is counted when
 * the table is built, since it holds functions that run only when they are called.
 */
import { roleName } from '@/store/who'
import {
  countActiveAccounts,
  countAssignments,
  countAssignmentsGiven,
  countAssignmentsMade,
  countEvaluations,
  countQuestionsAttempted,
  countTasksMade,
  countWaitingAtOwnTasks,
  ownHours,
} from './counts'
import type { Figure } from './FigureTile.vue'
import { looks } from './looks'

/** A tile of the landing page: a figure, or the hours of a role. */
type Tile = Figure | { hoursOf: 'trainer' | 'learner' }

/** The tiles by the role for which they are counted, and by the ability that shows them. */
export const tilesOf: Record<'incharge' | 'trainer' | 'learner', Record<string, Tile>> = {
  incharge: {
    totalTrainers: {
      ...looks.trainers,
      // Leaves out accounts that are not active, unlike `countMembers`.
      count: () => countActiveAccounts('trainer'),
      // The role's name is looked up when the lines are asked for, not when this module loads; the
      // plural is made by adding "s".
      lines: () => [`${roleName('trainer')}s`],
    },
    totalLearners: {
      ...looks.learners,
      count: () => countActiveAccounts('learner'),
      lines: () => [`${roleName('learner')}s`],
    },
    activeAssignment: {
      ...looks.assignments,
      count: countAssignments,
      // `countAssignments` gives the unexpired ones and all of them: for 4 and 9 the tile reads 4,
      // "of 9", "Assignments Active".
      lines: (total) => [`of ${total}`, 'Assignments Active'],
    },
    trainerHours: { hoursOf: 'trainer' },
    learnerHours: { hoursOf: 'learner' },
    pendingEvaluation: {
      ...looks.evaluations,
      count: countEvaluations,
      // The total is pending and complete evaluations together, so it does not shrink when one is
      // completed.
      lines: (total) => [`of ${total}`, 'Evaluations Pending'],
    },
  },
  trainer: {
    trainerTasks: { ...looks.tasks, count: countTasksMade, lines: () => ['Tasks', 'Created'] },
    trainerActiveAssignments: {
      ...looks.assignments,
      count: countAssignmentsMade,
      // Covers only assignments that the signed-in user made and that have not expired or been
      // deleted.
      lines: () => ['Assignments', 'Active'],
    },
    trainerPendingEvaluation: {
      ...looks.evaluations,
      count: countWaitingAtOwnTasks,
      // Restricted to the user's own tasks, and a single count, so the lines mention no total.
      lines: () => ['Evaluation', 'Pending'],
    },
  },
  learner: {
    learnerActiveAssignments: {
      ...looks.assignments,
      count: countAssignmentsGiven,
      // The same words as on the trainer's tile, but counted by who received the assignment.
      lines: () => ['Assignments', 'Active'],
    },
    learnerQuestionsAttempted: {
      ...looks.questions,
      count: countQuestionsAttempted,
      // Trying the same question again does not raise this figure.
      lines: () => ['Questions', 'Attempted'],
    },
    learnerTimeSpent: { ...looks.learnerHours, count: ownHours, lines: () => ['Time', 'Spent (hrs)'] },
  },
}
