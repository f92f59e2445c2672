/*
 * Checks how a learner's attempts become progress and a tab, and when a day counts as over. Each
 * case lists attempts by their place in `contexts`, runs them through `progressOf`, and hands the
 * result to `tabOf` once before and once after expiry.
 */
import { expect, test } from 'vitest'
import { type AssignmentTab, dayIsOver, progressOf, tabOf } from './assignment-state'

/** The same picture story stands in two tasks. */
const contexts = [
  { taskID: 'monday', assetId: 'story' },
  { taskID: 'monday', assetId: 'gaps' },
  { taskID: 'friday', assetId: 'story' },
]
const sitting = (session_uid: string | null, ...done: (0 | 1 | 2)[]) =>
  done.map((place) => ({ session_uid, context: contexts[place] as (typeof contexts)[0] }))

test.each<[string, ReturnType<typeof sitting>, object, tab: AssignmentTab, tabWhenOver: AssignmentTab]>([
  ['not begun', [], { assignmentperform: 'new' }, 'new', 'expired'],
  ['begun outside of any sitting', sitting(null, 0), { assignmentperform: 'new' }, 'new', 'expired'],
  [
    'left at the story of the second task',
    sitting('first', 0, 2),
    { assignmentperform: 'pending', lasttaskuid: 'friday', lastassetuid: 'story', sessionuidval: 'first', resumeat: 1 },
    'pending',
    'expired',
  ],
  [
    'one exercise three times',
    sitting('first', 0, 0, 0),
    { assignmentperform: 'pending', resumeat: 1 },
    'pending',
    'expired',
  ],
  ['the first passed over', sitting('first', 1), { resumeat: 2, toDo: [2, 0] }, 'pending', 'expired'],
  ['the last done first', sitting('first', 2, 0), { resumeat: 1, toDo: [1] }, 'pending', 'expired'],
  ['all done', sitting('first', 0, 1, 2), { assignmentperform: 'finished' }, 'finished', 'finished'],
  [
    'done once, begun again',
    [...sitting('first', 0, 1, 2), ...sitting('second', 0)],
    { assignmentperform: 'pending', sessionuidval: 'second' },
    'pending',
    'expired',
  ],
])('%s', (_name, done, progress, tab, tabWhenOver) => {
  // With one time for all, `newer` decides by id, so the order in a case is the order of doing: 2
  // and then 0 makes place 0 the last, and only 1 is left.
  const attempts = done.map((attempt, id) => ({ ...attempt, id, createdAt: '2026-03-05T10:00:00.000Z' }))
  const found = progressOf(contexts, attempts)
  expect(found).toMatchObject(progress)
  expect([tabOf(found, false), tabOf(found, true)]).toEqual([tab, tabWhenOver])
})

test.each([
  ['2026-03-05T18:29:59.000Z', true],
  ['2026-03-05T18:31:00.000Z', false],
  ['2026-03-07T00:00:00.000Z', false],
])('in India at noon of 6 March, the day of %s is over: %s', (instant, isOver) => {
  // The Indian day began at 18:30 UTC on 5 March, so 18:29:59 falls on the 5th and 18:31 on the
  // 6th.
  const noon = new Date('2026-03-06T06:30:00.000Z')
  expect(dayIsOver('Asia/Kolkata', noon)(instant)).toBe(isOver)
  // Without a name the zone of the running process counts, so this needs one like India's: in UTC,
  // 18:31 would still belong to 5 March.
  expect(dayIsOver(undefined, noon)(instant)).toBe(isOver)
})
