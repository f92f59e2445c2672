import type { AssetContent } from '@records/content/asset-content'
import type { BookOutcome, PageRecordEntry } from '@records/work/user-log'
import { uid } from 'quasar'
import { app } from '@/api/server-client'
import { LINE_PATIENCE, within } from '@/api/within'
import { replaced } from '@/exercises/widgets/replaced'
import { getDateFormat } from '@/mixins/DateMixin'
import { useSession } from '@/store/session'
import { bookOf } from '../page-list'

export const emptyEntries = (item: AssetContent): PageRecordEntry[] =>
  bookOf(item).pages.map(() => ({ visitedOn: [], recordedAudio: null }))

/** The learner's log of this book in this assignment, begun if there is none; it has an entry for every page. */
export async function openReadingLog(item: AssetContent, assignmentID: string) {
  const logs = app.service('user-logs')
  const actor = useSession().auth.user?.uid
  const query = { actor, verb: 'readBook' as const, target: assignmentID, context: { assetId: item.assetId } }
  const empty = emptyEntries(item)
  const { data } = await within(LINE_PATIENCE, logs.find({ query }))
  const { id, outcome } =
    data[0] ?? (await within(LINE_PATIENCE, logs.create({ ...query, uid: uid(), outcome: { pagesRecord: empty } })))
  // The book may have gained or lost pages since.
  return { id, pagesRecord: empty.map((entry, place) => (outcome as BookOutcome).pagesRecord[place] ?? entry) }
}

/**
 * Makes an upload the recording of a page, and answers the log's entries. The log is read anew, so that it keeps what
 * this window never saw; the file that is replaced goes only when the log no longer names it.
 */
export async function saveRecording(item: AssetContent, assignmentID: string, page: number, uploadId: string) {
  const log = await openReadingLog(item, assignmentID)
  const { visitedOn = [], recordedAudio: earlier } = log.pagesRecord[page - 1] ?? {}
  // Written already, and only the answer was lost.
  if (earlier === uploadId) return log.pagesRecord
  const now = getDateFormat(new Date(), 'DD-MMM-YYYY HH:mm:ss') ?? ''
  const pagesRecord = replaced(log.pagesRecord, page - 1, { visitedOn: [...visitedOn, now], recordedAudio: uploadId })
  await within(LINE_PATIENCE, app.service('user-logs').patch(log.id, { outcome: { pagesRecord } }))
  if (earlier) removeRecordings([earlier]).catch((error) => console.warn('A replaced recording stays', error))
  return pagesRecord
}

/** The server keeps those that a teacher has still to hear, or that the reading log of any assignment names. */
const removeRecordings = (files: string[]) => app.service('remove-uploaded-file').remove(null, { query: { files } })
