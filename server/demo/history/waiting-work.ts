/*
 * Gives two pieces of homework to two learners of one class and hands them in, left pending for
 * the teacher. The order matters: the assignments come first, as the logs need their targets and
 * tasks. Then, for each pupil, the recordings are stored before the logs that name them. The
 * answers come from handedInBy, matched to the exercises by asset.
 */
import { readFile } from 'node:fs/promises'
import type { AttemptOutcome } from '@records/work/user-log'
import type { SiteServer } from '../../access/site-server'
import { insertRecord } from '../../database/records'
import { tables } from '../../database/tables'
import { keepUpload, newUploadId } from '../../files/uploads'
import { lostKite } from '../assets/books/the-lost-kite'
import type { DemoAsset } from '../assets/demo-asset'
import { myBestDay } from '../assets/note-box/note-box-my-best-day'
import { firstRain } from '../assets/read-along/read-along-the-first-rain'
import { theFinal } from '../assets/recording/context-information-the-final'
import { atTheBookshop } from '../assets/recording/recording-at-the-bookshop'
import { telephoneMessage } from '../assets/typing/dictation-telephone-message'
import { sayItClearly } from '../assets/word-study/words-wave-say-it-clearly'
import { type DemoAssignment, giveAssignment, inDays, teachingIn } from '../assignments'
import { handedInBy, pupils } from './handed-in'

/**
 * Each asset here needs an entry in the answers of handedInBy, or its attempt would be logged
 * without an answer.
 */
const homework: Pick<DemoAssignment, 'title' | 'tasks'>[] = [
  { title: 'Read a book to me', tasks: { 'The lost kite': [lostKite] } },
  {
    title: 'Speak up, write it down',
    tasks: {
      Speaking: [atTheBookshop, theFinal, sayItClearly, firstRain],
      Writing: [telephoneMessage, myBestDay],
    },
  },
]

/** Yesterday the last two of the first trainer's learners handed in one of everything that a teacher evaluates. */
export async function addWaitingWork(site: Pick<SiteServer, 'database' | 'settings'>, site_uuid: string) {
  const { database } = site
  // Just the first class is used; a school without one is left as it is.
  const [teaching] = await teachingIn(database, site_uuid)
  if (!teaching) return
  const learners = teaching.learners.slice(-pupils.length)
  const given = []
  // The copy of teaching with the shortened list gives the work to these learners alone. All its
  // exercises are marked as the teacher's to evaluate.
  for (const work of homework) {
    const forTeacher = Object.values(work.tasks).flat()
    const assignment = { ...work, description: '', from: -2, to: 5, forTeacher, createdAt: inDays(-2) }
    given.push(await giveAssignment(database, { ...teaching, learners }, assignment))
  }

  for (const [place, pupil] of pupils.entries()) {
    const actor = learners[place]
    // With a single learner in the class, the second pupil finds nobody and is skipped.
    if (!actor) continue
    // Called once for each pupil, since each call makes new ids: answers and recordings must come
    // from the same call.
    const { answers, recordings } = handedInBy(pupil, newUploadId)
    for (const { id, file } of recordings) {
      const upload = { id, type: 'recording' as const, owner_uid: actor, site_uuid, mime_type: 'audio/mpeg' }
      await keepUpload(site, upload, await readFile(file))
    }
    // The log is spread last, so it could replace the site, the actor or the date given here.
    const write = (log: object) =>
      insertRecord(database, tables.user_logs, { site_uuid, actor, createdAt: inDays(-1), ...log })
    for (const { target, exercises } of given) {
      // One session for each assignment, shared by its exercises.
      const session_uid = crypto.randomUUID()
      for (const { taskID, asset } of exercises) {
        const [assetId, ans] = [asset.asset_uid, answers.get(asset)]
        const outcome = waiting(asset, ans)
        await write({ verb: 'attemptAssignment', target, context: { taskID, assetId }, outcome, session_uid })
        // A book gets a second log with the same pages, this time as the record of reading and
        // without a task.
        if (asset === lostKite)
          await write({ verb: 'readBook', target, context: { assetId }, outcome: { pagesRecord: ans } })
      }
    }
  }
}

/**
 * Two and a half minutes, used for the single try and for the whole, so that the two agree.
 */
const duration = 150_000

/**
 * The scores of 0 are placeholders until the teacher has evaluated the work.
 */
const waiting = ({ content }: DemoAsset, ans: unknown): AttemptOutcome => ({
  attempts: 1,
  userAnswer: [{ ans, duration, score: 0 }],
  actualAnswer: '',
  genericScore: 0,
  isEvaluated: 'pending',
  duration,
  assetType: { group: 'practice', value: content.content.info.asset_type_alias },
})
