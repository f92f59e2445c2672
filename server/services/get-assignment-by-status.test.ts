/*
 * Tests the list of assignments that getAssignmentByStatus gives to learners and trainers, against
 * an embedded database. One set of assignments, tasks and attempts is stored before the first
 * test, and the tests only read it. Each assignment bears the name of the case it stands for, so
 * the expected titles explain themselves.
 */
import type { AssignmentListItem } from '@records/assignment-state'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Call, Caller } from '../access/caller'
import { openEmbeddedDatabase, type Database } from '../database/connection'
import { migrate } from '../database/migrations'
import { insertRecord } from '../database/records'
import { tables } from '../database/tables'
import { readSettings } from '../settings'
import { getAssignmentByStatus } from './get-assignment-by-status'

const DAY = 24 * 3_600_000
const site_uuid = 'green'
/**
 * The cast leaves out the other fields of a caller; these three are all that the tests set.
 */
const person = (uid: string, kind: Caller['kind']) => ({ uid, kind, site_uuid }) as Caller

let database: Database
let list: (caller: Caller, query?: Call['query']) => Promise<{ total: number; data: AssignmentListItem[] }>

beforeAll(async () => {
  database = await openEmbeddedDatabase()
  await migrate(database)
  const service = getAssignmentByStatus({ database, settings: readSettings({}) })
  list = (caller, query = {}) => service.find({ caller, query } as Call) as never

  await insertRecord(database, tables.user_profile, {
    site_uuid,
    user_uid: 'kavita',
    name: { firstname: 'Kavita', lastname: 'Nair' },
    roll_no: 0,
    belongs_to: '',
  })
  await insertRecord(database, tables.tasks, {
    site_uuid,
    uid: 'animals',
    tasktype: 'assets',
    data1: { exersices: ['cat', 'dog'] },
    title: 'Animals',
    created_by: 'kavita',
    estimated_time: 60,
    isDeleted: false,
  })
  // Begin and end are days from now: -1 and 1 is running, -9 and -2 is over, 7 and 14 has not
  // begun. The last column replaces defaults of the record below. The order matters too, since the
  // trainer's test expects the newest first.
  for (const [uid, begins, ends, given] of [
    ['fresh', -1, 1, {}],
    ['half done', -1, 1, {}],
    ['done', -9, -2, {}],
    ['missed', -9, -2, {}],
    ['next week', 7, 14, {}],
    ['deleted', -1, 1, { isDeleted: true }],
    ['for Diya', -1, 1, { learners: { learners: ['diya'] } }],
    ['by Joseph', -1, 1, { created_by: 'joseph', learners: { learners: ['diya'] } }],
  ] as const) {
    await insertRecord(database, tables.assignment, {
      site_uuid,
      uid,
      title: uid,
      created_by: 'kavita',
      tasks: { tasks: ['animals'] },
      learners: { learners: ['aarav', 'diya'] },
      commences: new Date(Date.now() + begins * DAY).toISOString(),
      expiries: new Date(Date.now() + ends * DAY).toISOString(),
      estimated_time: 60,
      isexam: false,
      isDeleted: false,
      ...given,
    })
  }
  // The one task has two exercises, cat and dog. Aarav therefore has one of two in "half done" and
  // both in "done". Diya's attempt at "fresh" must not move that assignment out of Aarav's new
  // ones.
  for (const [actor, target, assetId] of [
    ['aarav', 'half done', 'cat'],
    ['aarav', 'done', 'cat'],
    ['aarav', 'done', 'dog'],
    ['diya', 'fresh', 'cat'],
  ]) {
    await insertRecord(database, tables.user_logs, {
      site_uuid,
      actor,
      target,
      verb: 'attemptAssignment',
      context: { taskID: 'animals', assetId },
      session_uid: `${target} at school`,
    })
  }
})

afterAll(() => database.close())

// "next week", "deleted" and the two given to Diya alone may turn up in none of Aarav's tabs.
test.each([
  ['new', ['fresh']],
  ['pending', ['half done']],
  ['finished', ['done']],
  ['expired', ['missed']],
])("a learner's assignments stand in one tab each: %s", async (filter_by, titles) => {
  // Each tab holds one row, yet page 3 with 20 rows skipped must still show it: a learner's tab is
  // not cut into pages.
  const { total, data } = await list(person('aarav', 'learner'), { filter_by, page_no: 3, $skip: 20, $limit: 10 })
  expect(data.map(({ title }) => title)).toEqual(titles)
  expect(total).toBe(titles.length)
})

test('a row says who made the assignment, how long it is, and where the learner can go on', async () => {
  const { data } = await list(person('aarav', 'learner'), { filter_by: 'pending' })
  expect(data).toMatchObject([
    {
      teachername: 'Kavita Nair',
      tasktype: 'assets',
      totalAssets: 2,
      assignmentperform: 'pending',
      lasttaskuid: 'animals',
      lastassetuid: 'cat',
      sessionuidval: 'half done at school',
    },
  ])
})

test('a trainer turns the pages of the own assignments, begun or not, and searches in them', async () => {
  const kavita = person('kavita', 'trainer')
  const newestFirst = { $sort: { createdAt: -1 }, $limit: 2 }
  // Six of the eight count, without the deleted one and Joseph's. Newest first they are "for
  // Diya", "next week", "missed", "done", "half done", "fresh", so skipping two leaves "missed"
  // and "done" for this page.
  const page = await list(kavita, { ...newestFirst, $skip: 2 })
  expect([page.total, ...page.data.map(({ title }) => title)]).toEqual([6, 'missed', 'done'])

  // The pattern is in capitals and the title is not: the search must ignore case.
  const found = await list(kavita, { ...newestFirst, assignmentName: { $iLike: '%WEEK%' } })
  expect([found.total, found.data[0]?.title]).toEqual([1, 'next week'])
  expect((await list(kavita, { assignmentName: { $iLike: '%nothing%' } })).data).toEqual([])
})
