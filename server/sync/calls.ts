import type { SchoolCall } from '../hosted/answer-schools'
import { clearWaitingRoom, readPiece, writePiece } from './files'
import { takeChanges } from './incoming'
import { listChanges, markTravelled } from './outgoing'

/** Answers the time by this server's clock. */
async function beginRun(call: SchoolCall, _question: object): Promise<string> {
  await clearWaitingRoom(call)
  return new Date().toISOString()
}

/** All that a run asks of a server. The school's own server leads it, and asks itself the same as the hosted one. */
export const syncCalls = { beginRun, listChanges, readPiece, writePiece, takeChanges, markTravelled }
export type SyncCalls = typeof syncCalls
