import type { Verb } from './user-log'

/** What somebody worked for: a device keeps it until the server has it, be it days later. */
export const NEVER_LOST: Verb[] = ['attemptAssignment', 'courseView', 'ratingAssignment']
