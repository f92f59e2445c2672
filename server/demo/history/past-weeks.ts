/*
 * Fills a school with several weeks of past activity. For each class that is taught it gives the
 * homework week by week, and two helpers add what the trainer and each learner did with it. They
 * only build log entries, which are collected in one list and inserted at the end in order of
 * time. One source of chance is handed through the calls, so the number and order of its draws
 * shape everything after them.
 */
import type { UserLog } from '@records/work/user-log'
import type { Database } from '../../database/connection'
import { json, sql } from '../../database/sql'
import { rooftopGardenChoice } from '../assets/choice/comprehension-rooftop-garden-choice'
import { askingPolitely } from '../assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../assets/choice/multiple-choice-flying-animals'
import { foodFromTrees } from '../assets/choice/multiple-choice-food-from-trees'
import { seedToSunflower } from '../assets/choice/true-false-seed-to-sunflower'
import type { DemoAsset } from '../assets/demo-asset'
import { opposites } from '../assets/gaps/dragged-gaps-opposites'
import { atOnIn } from '../assets/gaps/dropdown-gaps-at-on-in'
import { telephoneMessage } from '../assets/typing/dictation-telephone-message'
import { type DemoAssignment, giveAssignment, type Teaching, teachingIn } from '../assignments'
import { dictationOutcomes, outcomeOf } from './outcomes'

/** The homework of the last weeks, the oldest first. */
const homework: Pick<DemoAssignment, 'title' | 'tasks' | 'forTeacher'>[] = [
  { title: 'Back to school', tasks: { 'Back to school': [flyingAnimals, opposites, foodFromTrees] } },
  { title: 'Plants and what they need', tasks: { Plants: [seedToSunflower, foodFromTrees, rooftopGardenChoice] } },
  { title: 'When and where?', tasks: { 'When and where?': [atOnIn, opposites, askingPolitely] } },
  {
    title: 'Taking a message',
    tasks: { 'Taking a message': [askingPolitely, telephoneMessage, atOnIn] },
    forTeacher: [telephoneMessage],
  },
  {
    title: 'Looking back on the term',
    tasks: {
      'Looking back: nature': [flyingAnimals, foodFromTrees, seedToSunflower, rooftopGardenChoice],
      'Looking back: grammar': [opposites, atOnIn, askingPolitely],
    },
  },
]

/** When the oldest was given, in days from today. */
export const firstHomework = -homework.length * 7 - 1

/** By place in a trainer's classes: how often a learner knows an answer at once. */
const SKILLS = [0.8, 0.93, 0.6, 0.72, 0.86, 0.5]

/**
 * Columns left out here, such as the target of a login, become null when the rows are inserted.
 */
type Log = Partial<UserLog> & Pick<UserLog, 'actor' | 'verb' | 'createdAt'>
type Given = Awaited<ReturnType<typeof giveAssignment>>
type Chance = () => number

const MINUTE = 60_000

/** Weeks of lessons, homework and marking, so that no report is empty. Every new demo school has the same ones. */
export async function addPastWeeks(database: Database, site_uuid: string): Promise<void> {
  // One for the whole school. A new one for each class would give them all the same luck.
  const chance = repeatableChance()
  const logs: Log[] = []
  for (const teaching of await teachingIn(database, site_uuid)) {
    // Today's, so that a month that has just begun has something to show.
    logs.push(lesson(teaching.trainer, seedToSunflower, new Date().toISOString(), chance))
    for (const [week, work] of homework.entries()) {
      // Five pieces of homework start 36, 29, 22, 15 and 8 days ago. The last one ends two days
      // ago, so none of it is still open.
      const from = firstHomework + week * 7
      const createdAt = at(from, 8 * 60)
      // Must come before the two helpers, since their logs refer to the target, tasks and
      // exercises that it returns.
      const given = await giveAssignment(database, teaching, {
        ...work,
        description: '',
        from,
        to: from + 6,
        createdAt,
      })
      // Called before the learners' part, and both draw from the same chance; swapping them would
      // change the history.
      logs.push(...trainersWeek(teaching, given, from, chance))
      for (const [place, learner] of teaching.learners.entries()) {
        // A seventh learner has the skill of the first again, and so on.
        const sitting = { learner, trainer: teaching.trainer, skill: SKILLS[place % SKILLS.length] ?? 1 }
        logs.push(...learnersWeek(sitting, given, from, chance))
      }
    }
  }
  // One statement inserts the whole list. The properties of a log must be named like the columns,
  // because the rows are populated by name. Sorting hands the rows over oldest first, though the
  // list was built class by class.
  await database.rows(sql`
    INSERT INTO user_logs (uid, site_uuid, is_synced, actor, verb, target, context, outcome, session_uid, "createdAt", "updatedAt")
    SELECT gen_random_uuid(), ${site_uuid}, FALSE, actor, verb, target, context, outcome, session_uid, "createdAt", "createdAt"
    FROM jsonb_populate_recordset(NULL::user_logs, ${json(logs)}) ORDER BY "createdAt"`)
}

/** Sets the work on the first day, and shows its exercises in class on some of the next. */
function trainersWeek({ trainer: actor }: Teaching, { target, exercises }: Given, from: number, chance: Chance): Log[] {
  // Creation and assignment are logged at eight o'clock, the same moment as the createdAt of the
  // assignment.
  const made = (verb: 'task' | 'assignment', uid: string, action: string): Log => ({
    actor,
    verb,
    target: uid,
    outcome: { duration: minutes(3, 9, chance), action, value: { oldValue: '', newValue: '' } },
    createdAt: at(from, 8 * 60),
  })
  // The login comes twenty minutes before the work is set. Exercises of one task share its id, so
  // the Set keeps one entry for each task. Lessons fall one, three or five days after the start, a
  // quarter of an hour apart: the fifth exercise, at place 4, is shown on the third day after it
  // at eleven.
  return [
    { actor, verb: 'login', createdAt: at(from, 7 * 60 + 40) },
    ...[...new Set(exercises.map(({ taskID }) => taskID))].map((uid) => made('task', uid, 'create')),
    made('assignment', target, 'create/assign'),
    ...exercises.map(({ asset }, place) =>
      lesson(actor, asset, at(from + 1 + (place % 3) * 2, 10 * 60 + place * 15), chance),
    ),
  ]
}

/**
 * Has no target or session, just the asset and the time spent on it.
 */
const lesson = (actor: string, { asset_uid, content }: DemoAsset, createdAt: string, chance: Chance): Log => ({
  actor,
  verb: 'courseView',
  context: { assetId: asset_uid },
  outcome: {
    duration: minutes(4, 14, chance),
    assetType: { group: 'practice', value: content.content.info.asset_type_alias },
  },
  createdAt,
})

/** One afternoon of homework, which the weaker ones sometimes break off or forget; the trainer marks it the day after. */
function learnersWeek(
  who: { learner: string; trainer: string; skill: number },
  given: Given,
  from: number,
  chance: Chance,
) {
  const { learner: actor, trainer, skill } = who
  const { target, exercises } = given
  // One to five days after the start, so that marking on the next day still falls within the week
  // of the homework.
  const day = from + 1 + Math.floor(chance() * 5)
  // From a skill of 0.75 on, everything is done. A learner of 0.5 breaks off in a quarter of the
  // cases, and then does the first none, one or two of three exercises.
  const done = chance() < skill + 0.25 ? exercises : exercises.slice(0, Math.floor(chance() * exercises.length))
  // A second try helps: 0.5 becomes 0.6 and then 0.7. With 0.93 the second try is sure to succeed.
  const knows = (atTry: number) => chance() < skill + (atTry - 1) * 0.1
  // Ties the attempts and the rating of one afternoon together. It is random, so it differs from
  // school to school, unlike the numbers drawn from chance.
  const session_uid = crypto.randomUUID()
  // Between four and six o'clock. It may be a fraction, which is cut to whole seconds when it
  // becomes a date.
  let minute = 16 * 60 + chance() * 120

  const logs: Log[] = [{ actor, verb: 'login', createdAt: at(day, minute) }]
  for (const { taskID, asset } of done) {
    const context = { taskID, assetId: asset.asset_uid }
    const dictated = asset === telephoneMessage ? dictationOutcomes(asset, knows) : undefined
    // A dictation is logged as already rated, because its marking follows below; the state before
    // that survives in oldValue.
    const outcome = dictated?.rated ?? outcomeOf(asset, knows)
    // Moved on before the log is made, so an attempt is dated when it was finished, and the next
    // one follows it.
    minute += outcome.duration / MINUTE
    const attempt: Log = {
      actor,
      verb: 'attemptAssignment',
      target,
      context,
      outcome,
      session_uid,
      createdAt: at(day, minute),
    }
    logs.push(attempt)
    if (!dictated) continue
    // The new value is the same attempt, but its duration is the one to four minutes that marking
    // took.
    const newValue = { ...attempt, outcome: { ...outcome, duration: minutes(1, 4, chance) } }
    const evaluation = { oldValue: { ...attempt, outcome: dictated.sent }, newValue }
    logs.push({
      actor: trainer,
      verb: 'evaluateAssignment',
      target,
      context,
      outcome: evaluation,
      createdAt: at(day + 1, 9 * 60),
    })
  }
  // Compares the arrays themselves: slice returns a new one, so this holds just for those who did
  // everything. They give three to five stars, a minute after the last exercise.
  if (done === exercises) {
    const outcome = { learnerRating: 3 + Math.floor(chance() * 3), session_uid }
    logs.push({ actor, verb: 'ratingAssignment', target, outcome, createdAt: at(day, minute + 1) })
  }
  return logs
}

/** A minute of the day that lies so many days from today. */
const at = (days: number, minute: number) => new Date(new Date().setHours(days * 24, 0, minute * 60, 0)).toISOString()

/** Milliseconds, between so many minutes. */
const minutes = (least: number, most: number, chance: Chance) =>
  Math.round((least + chance() * (most - least)) * MINUTE)

/**
 * The same start gives the same sequence in each run. The state never becomes 0, as the modulus is
 * prime and the start no multiple of it, so results lie above 0 and below 1. The products stay far
 * below the largest exact integer of a number, so no digits are lost.
 */
function repeatableChance(): Chance {
  let state = 20_190_301
  return () => (state = (state * 48_271) % 2_147_483_647) / 2_147_483_647
}
