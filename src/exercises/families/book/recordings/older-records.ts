/*
 * Finds the records a learner made for the same book before the given one, closes those that
 * belong to the same teacher, and removes their recordings unless the new entries still use them.
 */
import type { AssetContent } from '@records/content/asset-content'
import { closedOutcome, ONLY_LAST_RECORDING } from '@records/work/older-book-record'
import type { AttemptLog, PageRecordEntry } from '@records/work/user-log'
import { app } from '@/api/server-client'
import { listIn } from '@/exercises/review/review'
import { useSession } from '@/store/session'
import { removeRecordings } from './reading-log'

const uploadsIn = (entries: unknown) =>
  listIn(entries).flatMap((entry) => (entry as PageRecordEntry | null)?.recordedAudio || [])

/** A teacher hears only a learner's latest reading of a book: earlier ones are closed, and what is replaced goes. */
export async function closeOlderRecords(
  { assetId }: AssetContent,
  entries: PageRecordEntry[],
  { logUid, assignmentID }: { logUid: string; assignmentID: string },
): Promise<void> {
  const logs = app.service('user-logs')
  const actor = useSession().auth.user?.uid
  const query = { verb: 'attemptAssignment', context: { assetId }, actor, $sort: { createdAt: 1 } }
  const records = (await logs.find({ query })).data as AttemptLog[]
  // A record that waited on the device may already be followed by a newer one.
  const place = records.findIndex(({ uid }) => uid === logUid)
  // 0 means nothing is older and -1 that the record was not found; without this stop, slice(0, -1)
  // would take nearly all records as older.
  if (place < 1) return
  const older = records.slice(0, place)

  const uid = [...new Set([assignmentID, ...older.map(({ target }) => target)])]
  const assignments = await app.service('assignment').find({ query: { $select: ['uid', 'created_by'], uid } })
  const teacherOf = (target: string | null) => assignments.data.find(({ uid }) => uid === target)?.created_by
  const teacher = teacherOf(assignmentID)
  const kept = uploadsIn(entries)

  for (const { id, target, outcome } of older) {
    // The check for a teacher comes first, as two unknown teachers would otherwise compare as
    // equal.
    if (!teacher || teacherOf(target) !== teacher || outcome.comments?.includes(ONLY_LAST_RECORDING)) continue
    // Closed before its files go: if the patch fails, the recordings are still there.
    await logs.patch(id, { outcome: closedOutcome(outcome) })
    await removeRecordings(uploadsIn(outcome.userAnswer?.[0]?.ans).filter((file) => !kept.includes(file)))
  }
}
