/*
 * Finds the learner's own reading logs, picks the newest one that holds recordings, and hands
 * their addresses over to be joined and saved. The first query only tells which context the
 * assignment's book has; the second looks for that context under any assignment. With nothing
 * opened or nothing recorded, a notice takes the place of the file.
 */
import type { BookOutcome, UserLog } from '@records/work/user-log'
import { findOwnProfile } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { within } from '@/api/within'
import { uploadAddress } from '@/components/media/media-address'
import { saveFile } from '@/mixins/files'
import { notify } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'
import { inFileName } from '../../parts/assignment-title'
import { joinAsMp3 } from './join-as-mp3'

/** Milliseconds. */
const PATIENCE = 15_000

async function findReadingLogs(query: Query): Promise<UserLog[]> {
  const own = { actor: useSession().auth.user?.uid, verb: 'readBook', ...query }
  return (await within(PATIENCE, app.service('user-logs').find({ query: own }))).data
}

/**
 * Pages without a recording drop out; the others keep their order, which becomes the order of the
 * sound.
 */
const uploadsIn = ({ outcome }: UserLog): string[] =>
  (outcome as BookOutcome).pagesRecord.flatMap(({ recordedAudio }) => recordedAudio || [])

/** Saves the learner's latest reading of an assignment's book as one MP3, in whichever assignment it was recorded. */
export async function downloadBook({ uid, title }: { uid: string; title: string }): Promise<void> {
  const [opened] = await findReadingLogs({ target: uid, $limit: 1 })
  if (!opened) return notify('Not Attempted', 'info')
  const readings = await findReadingLogs({ context: opened.context, $sort: { updatedAt: -1 } })
  // Where the book was given again, it may only have been opened so far.
  const latest = readings.find((reading) => uploadsIn(reading).length)
  if (!latest) return notify('Not Recorded yet', 'info')

  const { firstname, lastname } = (await within(PATIENCE, findOwnProfile()))?.name ?? {}
  const learner = [firstname, lastname].filter(Boolean).join('_')
  // Only the day of the timestamp is used. "My Book" read on 2021-07-05 by somebody without a name
  // gives My_Book__2021-07-05.
  const name = [inFileName(title), learner, latest.updatedAt.split('T')[0]].join('_')
  saveFile(`${name}.mp3`, await joinAsMp3(uploadsIn(latest).map(uploadAddress)))
}
