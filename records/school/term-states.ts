import type { TermState } from '../people/user-profile'

/** Null: no term has ended since the learner came. */
type Status = TermState | null

/**
 * The steps that take a learner from one term into the next. No step starts from "passout", "lc" or "inactive":
 * whoever has left stays away.
 */
// prettier-ignore
export const termSteps = {
  stop:     { from: [null, '', 'done', 'detain', 'complete', 'commit'], to: 'pending' },
  passOut:  { from: [null, '', 'pending'],                              to: 'passout' },
  promote:  { from: ['pending'],                                        to: 'done' },
  keepBack: { from: ['pending'],                                        to: 'detain' },
  place:    { from: ['done', 'detain'],                                 to: 'complete' },
  number:   { from: ['complete'],                                       to: 'commit' },
  activate: { from: ['commit'],                                         to: '' },
} satisfies Record<string, { from: Status[]; to: TermState }>
export type TermStep = keyof typeof termSteps

export const awaits = (step: TermStep, status: Status) => termSteps[step].from.some((from) => from === status)

/** The query for the profiles that a step takes. */
export const awaiting = (step: TermStep) => ({ $or: termSteps[step].from.map((status) => ({ status })) })

/** A move to another class decides on a learner who is pending: into another standard it is a promotion. */
export function statusAfterMove(status: Status, from: string, to: string): Status {
  const standard = (division: string) => division.slice(0, division.lastIndexOf('_'))
  const step = standard(from) === standard(to) ? 'keepBack' : 'promote'
  return from !== to && awaits(step, status) ? termSteps[step].to : status
}

/** How far the school is between two terms. Learners whom no screen lists are not counted: they hold up nothing. */
export interface TermProgress {
  isRunning: boolean
  pending: number
  /** Promoted or kept back, and not yet in a division. */
  unplaced: number
  /** Placed, and without any roll number: last term's counts as one. */
  unnumbered: number
}

export const isReadyForNewTerm = ({ isRunning, pending, unplaced, unnumbered }: TermProgress) =>
  !isRunning && !pending && !unplaced && !unnumbered

/** A term to activate. */
export interface NewTerm {
  name: string
  /** May be "". */
  start_date: string
  end_date: string
  /** The learners who got their roll numbers return to the status of a running term. */
  activatesLearners: boolean
}
