import { Conflict } from '@feathersjs/errors'
import type { SchoolCall } from '../hosted/school-call'
import { clearWaitingRoom, findMissingFiles, readPiece, writePiece } from './files'
import { takeChanges } from './incoming'
import { listChanges, markTravelled } from './outgoing'
import { readRuns, rememberRuns, sendAgain } from './runs'

/**
 * Grows when two versions of this program would no longer make the same of each other's records, which then wait:
 * form.test.ts notices where other columns travel or two records are merged in another way. It does not see what a block
 * may hold, what happens when records have arrived (`follow` in kinds.ts), or what a run asks: think of those yourself.
 */
export const FORM = 4
export const DIFFERENT_VERSIONS = 'The two servers have different versions: update the older one. All changes wait.'

/** Answers the time by this server's clock, and the last run that it knows of. */
async function beginRun(call: SchoolCall, { form }: { form: number }) {
  if (form !== FORM) throw new Conflict(DIFFERENT_VERSIONS)
  await clearWaitingRoom(call)
  return { form, begunAt: new Date().toISOString(), runs: await readRuns(call) }
}

/** All that a run asks of a server. The school's own server leads it, and asks itself the same as the hosted one. */
export const syncCalls = {
  beginRun,
  rememberRuns,
  sendAgain,
  listChanges,
  findMissingFiles,
  readPiece,
  writePiece,
  takeChanges,
  markTravelled,
}
export type SyncCalls = typeof syncCalls
