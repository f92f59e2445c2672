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
  // The class of which the list of learners was left
  'listedClass',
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

/**
 * `eexam` belongs to the exam that runs, and ends with it; `setUpTicket` to the first set-up of the server; `lastHere`
 * to the device, and says no more of a person than "learner" or "other".
 */
export type StorageKey = (typeof SESSION)[number] | (typeof CHOICES)[number] | 'eexam' | 'setUpTicket' | 'lastHere'

const unstored = new Map<string, string>()

/** The browser's local storage. What a full one does not take is remembered for as long as the page is open. */
export const localStore = {
  getItem: (key: string): string | null => localStorage.getItem(key) ?? unstored.get(key) ?? null,
  setItem(key: string, value: string): void {
    try {
      localStorage.setItem(key, value)
      unstored.delete(key)
    } catch (error) {
      console.warn('The storage of this device is full', error)
      localStorage.removeItem(key)
      unstored.set(key, value)
    }
  },
  removeItem(key: string): void {
    localStorage.removeItem(key)
    unstored.delete(key)
  },
}

/** The same by its fixed keys. */
export const storage = {
  get: (key: StorageKey): string | null => localStore.getItem(key),
  set: (key: StorageKey, value: string | number): void => localStore.setItem(key, String(value)),
  remove: (...keys: StorageKey[]): void => keys.forEach((key) => localStore.removeItem(key)),
}

/** The next person on a shared computer finds nothing of the one before. */
export function forgetPerson(): void {
  storage.remove(...SESSION, ...CHOICES)
}
