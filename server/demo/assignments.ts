/*
 * Fills a site with assignments for its first trainer, including the attempts that some learners
 * have already made. The trainer and the learners are read from the database, and the table of
 * assignments below supplies the rest. For each assignment the task rows are inserted first, then
 * the assignment that lists their uids, and last the logged attempts, because each step needs uids
 * that the one before returned. Dates are counted from the moment of the run, so the states stay
 * the same whenever it is run.
 */
import { clockSeconds } from '@records/durations'
import type { Assignment } from '@records/work/assignment'
import { EXAM_DEFAULTS, PRACTICE_OPTIONS } from '@records/work/player-defaults'
import type { Task } from '@records/work/task'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { rooftopGardenChoice } from './assets/choice/comprehension-rooftop-garden-choice'
import { rooftopGardenTrueFalse } from './assets/choice/comprehension-rooftop-garden-true-false'
import { theFinal } from './assets/recording/context-information-the-final'
import type { DemoAsset } from './assets/demo-asset'
import { difficultWords } from './assets/typing/dictation-difficult-words'
import { telephoneMessage } from './assets/typing/dictation-telephone-message'
import { atOnIn } from './assets/gaps/dropdown-gaps-at-on-in'
import { missingLetter } from './assets/words/insert-element-missing-letter'
import { askingPolitely } from './assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from './assets/choice/multiple-choice-flying-animals'
import { foodFromTrees } from './assets/choice/multiple-choice-food-from-trees'
import { oneSoundApart } from './assets/pairs/picture-pairs-one-sound-apart'
import { rooftopGardenReading } from './assets/recording/recording-rooftop-garden'
import { numbersAndNames } from './assets/pairs/sound-pairs-numbers-and-names'
import { shipOrSheep } from './assets/choice/true-false-select-ship-or-sheep'
import { capitalLetters } from './assets/gaps/typed-gaps-capital-letters'
import { demoProduct } from './course'
import { outcomeOf } from './history/outcomes'

/**
 * The title and description go to the assignment row. Each key of tasks becomes the title of a
 * task row of its own.
 */
export interface DemoAssignment {
  title: string
  description: string
  /** Days from today. */
  from: number
  /**
   * Counted like from. A negative value puts the end in the past, as with -8 to -1 in "What did
   * she say?".
   */
  to: number
  /** Names of the tasks with their exercises. */
  tasks: Record<string, DemoAsset[]>
  /** Exercises that the teacher evaluates. */
  forTeacher?: DemoAsset[]
  /** Minutes of an exam. */
  exam?: number
  /** Without it, now. */
  createdAt?: string
  /** Per learner, in the order of the class: the try at which each exercise done so far was right. */
  done?: number[][]
}

/** One for every state in which a learner can find an assignment. */
const assignments: DemoAssignment[] = [
  {
    title: 'The rooftop garden',
    description: 'Read the story aloud, then answer the questions.',
    from: -1,
    to: 6,
    tasks: { 'The rooftop garden': [rooftopGardenReading, rooftopGardenChoice, rooftopGardenTrueFalse] },
    forTeacher: [rooftopGardenReading],
  },
  {
    title: 'Sounds, at school and at home',
    description: '"Ship or sheep?" comes twice: is it easier at home?',
    from: -2,
    to: 9,
    tasks: { 'Sounds at school': [oneSoundApart, shipOrSheep], 'Sounds at home': [shipOrSheep, difficultWords] },
  },
  {
    title: 'English test',
    description: 'You have ten minutes, and one try for each question.',
    from: -1,
    to: 3,
    tasks: { 'English test': [missingLetter, capitalLetters, atOnIn] },
    exam: 10,
  },
  {
    title: 'Animals and food',
    description: '',
    from: -3,
    to: 4,
    tasks: { 'Animals and food': [flyingAnimals, foodFromTrees, missingLetter] },
    done: [[2]],
  },
  {
    title: 'Two quick questions',
    description: 'A warm-up for Monday.',
    from: -6,
    to: 1,
    tasks: { 'Two quick questions': [askingPolitely, flyingAnimals] },
    done: [
      [2, 1],
      [1, 1],
      [1, 3],
      [3, 2],
      [1, 2],
    ],
  },
  {
    title: 'What did she say?',
    description: 'Listen closely: thirteen or thirty?',
    from: -8,
    to: -1,
    tasks: { 'What did she say?': [numbersAndNames] },
  },
  {
    title: 'Say it better',
    description: 'For the week after next.',
    from: 14,
    to: 21,
    tasks: { 'Say it better': [theFinal, telephoneMessage] },
    forTeacher: [theFinal],
  },
]

/** A trainer and the learners of his classes. */
export interface Teaching {
  site_uuid: string
  trainer: string
  learners: string[]
}

/**
 * Gives one row for each trainer with classes, sorted by username. A learner belongs to a trainer
 * if the learner's belongs_to is among the trainer's class_assigned. Learners are sorted by id,
 * and the places in done depend on that order. A trainer whose classes are empty gets an empty
 * array, not null.
 */
export const teachingIn = (database: Database, site_uuid: string) =>
  database.rows<Teaching>(sql`
    SELECT users.site_uuid, uid AS trainer, ARRAY(
      SELECT user_uid FROM user_profile
      WHERE site_uuid = ${site_uuid} AND teacher.class_assigned ? belongs_to ORDER BY id) AS learners
    FROM users JOIN user_profile AS teacher ON user_uid = uid
    WHERE users.site_uuid = ${site_uuid} AND class_assigned IS NOT NULL ORDER BY username`)

/** Gives the first trainer's classes something to do. */
export async function addDemoAssignments(database: Database, site_uuid: string): Promise<void> {
  const [teaching] = await teachingIn(database, site_uuid)
  // A site without a trainer who has classes gets no assignments, and that is not an error.
  if (!teaching) return
  // Takes done out, since giveAssignment has no use for it; an assignment without it logs no
  // attempts.
  for (const { done = [], ...assignment } of assignments) {
    const { target, exercises } = await giveAssignment(database, teaching, assignment)
    for (const [place, actor] of teaching.learners.entries()) {
      // Learners beyond the end of done have not started. With [[2]] only the first learner of the
      // class has an attempt.
      const tries = done[place] ?? []
      // Made once for each learner, so all attempts of that learner at this assignment share one
      // session.
      const sitting = { site_uuid, actor, target, session_uid: crypto.randomUUID() }
      // Cuts the exercises to those done: tries of [2] for a list of three leaves the first
      // exercise alone.
      for (const [number, { taskID, asset }] of exercises.slice(0, tries.length).entries()) {
        // One day after the start, with a minute between exercises to keep them in order. A start
        // of -6 gives five days ago, and a minute later for the second exercise. An assignment
        // with done must have begun at least a day ago, or its attempts would lie in the future.
        const createdAt = inDays(assignment.from + 1 + number * MINUTE)
        // The callback is true for a single try, so an entry of 3 means wrong at tries one and
        // two. The entries stay within the three attempts that practice allows.
        await insertRecord(database, tables.user_logs, {
          ...sitting,
          verb: 'attemptAssignment',
          context: { taskID, assetId: asset.asset_uid },
          outcome: outcomeOf(asset, (atTry) => atTry === tries[number]),
          createdAt,
          updatedAt: createdAt,
        })
      }
    }
  }
}

/**
 * Writes the tasks and then the assignment, and returns the uid of the assignment with its
 * exercises in order, each paired with the uid of its task.
 */
export async function giveAssignment(database: Database, teaching: Teaching, assignment: DemoAssignment) {
  const { title, description, from, to, tasks, forTeacher = [], exam, createdAt } = assignment
  const shared = {
    site_uuid: teaching.site_uuid,
    created_by: teaching.trainer,
    remarks: '',
    isDeleted: false,
    createdAt,
  }
  const exercises: { taskID: string; asset: DemoAsset }[] = []
  for (const [name, assets] of Object.entries(tasks)) {
    // The first asset alone decides the tasktype, so books and exercises should not share a task.
    // forTeacher is matched by object identity: it must hold the same imported assets as tasks,
    // not copies.
    const { uid: taskID } = await insertRecord<Task>(database, tables.tasks, {
      ...shared,
      title: name,
      description: '',
      tags: { tags: [] },
      tasktype: assets[0]?.content.content.info.asset_type_alias === 'BOOK' ? 'library' : 'assets',
      product_uid: demoProduct.productId,
      data1: { exersices: uidsOf(assets), evaluationExe: uidsOf(assets.filter((asset) => forTeacher.includes(asset))) },
      estimated_time: secondsOf(assets),
    })
    // An exercise set in two tasks gets two entries, as shipOrSheep does, and the taskID tells
    // them apart.
    exercises.push(...assets.map((asset) => ({ taskID, asset })))
  }
  // Several exercises carry the same taskID, so the Set reduces them to one for each task, in the
  // order of insertion. An exam of 10 minutes is stored as 600 seconds; otherwise the durations of
  // the exercises are added up.
  const { uid: target } = await insertRecord<Assignment>(database, tables.assignment, {
    ...shared,
    title,
    description,
    tasks: { tasks: [...new Set(exercises.map(({ taskID }) => taskID))] },
    learners: { learners: teaching.learners },
    commences: inDays(from),
    expiries: inDays(to),
    estimated_time: exam ? exam * 60 : secondsOf(exercises.map(({ asset }) => asset)),
    isexam: exam !== undefined,
    defaults: { defaults: exam ? EXAM_DEFAULTS : { ...PRACTICE_OPTIONS, noofattempts: 3 } },
  })
  return { target, exercises }
}

/** In days. */
const MINUTE = 1 / 1440
/**
 * Accepts negative numbers and fractions. A day is exactly 24 hours from now, not a calendar day,
 * and the result is in UTC.
 */
export const inDays = (days: number) => new Date(Date.now() + days * 24 * 3_600_000).toISOString()

const uidsOf = (assets: DemoAsset[]) => assets.map(({ asset_uid }) => asset_uid)

/**
 * An exercise that stands in two tasks is counted twice. An empty list gives 0.
 */
const secondsOf = (assets: DemoAsset[]) =>
  assets.reduce((sum, { content }) => sum + clockSeconds(content.content.info.duration), 0)
