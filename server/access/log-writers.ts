import type { Verb } from '@records/work/user-log'
import { type Caller, employees, type Kind, office } from './caller'

const everybody: Kind[] = ['learner', 'parent', ...employees]

/** Who may write a log with which verb. */
const writers: Record<Verb, Kind[]> = {
  login: everybody,
  logout: everybody,
  courseView: everybody,
  ratingAssignment: everybody,
  profile: everybody,
  attemptAssignment: ['learner'],
  readBook: ['learner'],
  evaluateAssignment: employees,
  task: employees,
  // A parent looks at the children's assignments.
  assignment: ['parent', ...employees],
  classHierarchy: employees,
  enum: employees,
  user: employees,
  role: employees,
  permission: employees,
  passout: office,
  issueLC: office,
  'delete-users': ['manager'],
  'purge-users': ['manager'],
  sync: ['manager'],
  // The server's own.
  notification: [],
}

export const mayWrite = ({ kind }: Caller, verb: Verb) => writers[verb].includes(kind)
