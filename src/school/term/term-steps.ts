import { isReadyForNewTerm, type TermProgress } from '@records/school/term-states'

export type Step = 'Stop Term' | 'Passout' | 'Promote' | 'Distribute Learners' | 'Activate Term'

/** Why a step does not follow now. */
type Hindrance =
  | 'alreadyStopped'
  | 'stillRunning'
  | 'allPromoted'
  | 'notPromoted'
  | 'allPlaced'
  | 'alreadyActive'
  | 'pendingLearners'
  | 'unplacedLearners'

export function hindranceOf(step: Step, progress: TermProgress): Hindrance | undefined {
  const { isRunning, pending } = progress
  if (step === 'Stop Term') return isRunning ? undefined : 'alreadyStopped'
  if (isRunning) return step === 'Activate Term' ? 'alreadyActive' : 'stillRunning'
  switch (step) {
    case 'Passout':
      return undefined
    case 'Promote':
      return pending ? undefined : 'allPromoted'
    case 'Distribute Learners':
      if (pending) return 'notPromoted'
      return isReadyForNewTerm(progress) ? 'allPlaced' : undefined
    case 'Activate Term':
      if (pending) return 'pendingLearners'
      return isReadyForNewTerm(progress) ? undefined : 'unplacedLearners'
  }
}

/** The steps that fit the state of the term. */
export function stepsFor(progress: TermProgress): Step[] {
  if (progress.isRunning) return ['Stop Term']
  return isReadyForNewTerm(progress) ? ['Activate Term'] : ['Passout', 'Promote', 'Distribute Learners']
}

/** All in which the two screens that close a term differ. */
export interface TermScreen {
  /** A hindrance without a notice passes in silence. */
  notices: Partial<Record<Hindrance, string>>
  blankName: string
  wrongDates: string
  activated: [notice: string, kind: 'plain' | 'success']
  /**
   * Whether learners get back the status of a running term. Where they do not, they keep "commit", which came with
   * their roll numbers: the next "Stop Term" takes that too.
   */
  activatesLearners: boolean
}

export const termClose: TermScreen = {
  notices: {
    alreadyStopped: 'Site-term already stopped',
    stillRunning: 'Please stop site activity to proceed',
    allPromoted: 'All learners promoted',
    alreadyActive: 'Site-Term already active',
    pendingLearners: 'New term not ready for activation',
    unplacedLearners: 'New term not ready for activation',
  },
  blankName: 'Term name cannot be blank',
  wrongDates: 'Please select valid date',
  activated: ['New term activated', 'plain'],
  activatesLearners: false,
}

export const termPanel: TermScreen = {
  notices: {
    alreadyStopped: 'Site-Term is already stopped...',
    stillRunning: 'First Stop Site Activity...',
    allPromoted: 'All Learners Promoted',
    notPromoted: 'No. of Learners Not Promoted',
    allPlaced: 'No Learners are Remaining',
    pendingLearners: 'New Term not Ready for Activation',
  },
  blankName: 'Term name can not be blank...',
  wrongDates: 'Please Select valid date.',
  activated: ['New Term Activated.', 'success'],
  activatesLearners: true,
}
