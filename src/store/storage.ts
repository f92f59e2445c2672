/** Who is signed in, and where. */
const SESSION = ['feathers-jwt', 'oauthToken', 'user_role', 'user_alias', 'server_role'] as const

/** What somebody chose on one screen, for the next screen or the next visit. */
const CHOICES = [
  // The level of a course that opened the player
  'wholepath',
  // The player
  'assignmentName',
  'pageToView',
  // The page that a list was left on
  'reportAssignmentPage',
  'reportLearnerPage',
  'assetsPage',
  // The day pressed in a calendar
  'detailedDate',
  // The class usage report
  'selectedClass',
  'selectedClassName',
  'filterOpt',
  'month',
  'startDate1',
  'endDate1',
  // The learner and the days that it hands to the report of one learner
  'name',
  'uid',
  'startDate',
  'endDate',
  // The trainers' leader board
  'filterOpt1',
  'month1',
  'startDate11',
  'endDate11',
  // The learners' leader board
  'filterOpt11',
  'month11',
  'startDate111',
  'endDate111',
  'classId',
  // The live class
  'CollabSessionID',
  'CollabSession',
] as const

/** `eexam` belongs to the exam that runs, and ends with it; `setUpTicket` to the first set-up of the server. */
export type StorageKey = (typeof SESSION)[number] | (typeof CHOICES)[number] | 'eexam' | 'setUpTicket'

/** The browser's local storage, by its fixed keys. */
export const storage = {
  get: (key: StorageKey): string | null => localStorage.getItem(key),
  set: (key: StorageKey, value: string | number): void => localStorage.setItem(key, String(value)),
  remove: (...keys: StorageKey[]): void => keys.forEach((key) => localStorage.removeItem(key)),
}

/** The next person on a shared computer finds nothing of the one before. */
export function forgetPerson(): void {
  storage.remove(...SESSION, ...CHOICES)
}
