/*
 * Checks that two servers which have changed the same record end up with the same one, whichever
 * merges first. Small builders make rows with chosen change times, and `mergeBothWays` plays both
 * orders of a run before the result is compared with what is expected. The tables go through
 * records in general and through logs; a single test covers assignments, with the parts that
 * `kinds` really gives them.
 */
import { expect, test } from 'vitest'
import type { Times } from '../database/changes/merge-parts'
import { kinds } from './kinds'
import { type Meeting, mergeAssignments, mergeLogs, mergeRecords, type Row } from './merge'

const row = (values: object, changed_at: Times | number): Row => {
  // A bare number stands for a record still as it was made: `changed_at` stays null and the merge
  // takes the time from `updatedAt`. So 7 becomes an ISO time of 7 ms after the epoch and is
  // parsed back to 7. With a map of times, the entry '' is the time for whatever has no entry of
  // its own.
  const times = typeof changed_at === 'number' ? { '': changed_at } : changed_at
  const at = new Date(times[''] ?? 0).toISOString()
  return { createdAt: at, updatedAt: at, changed_at: typeof changed_at === 'number' ? null : times, ...values }
}
const place = { class: 'I-A', number: 3, street: 'Hill' }
const list = (...members: unknown[]) => ({ list: members })
/**
 * Five members, each with another property as its only name; `n` tells the two servers' copies of
 * one member apart.
 */
const named = (n: number) => ['id', 'uid', 'uuid', 'productId', 'key'].map((name) => ({ [name]: name, n }))
const tree = (...classes: string[]) => list({ id: 'IV', children: classes.map((id) => ({ id, children: [] })) })

/** On both servers, whichever has heard of the other's change first, the result is the same and moves nothing more. */
function mergeBothWays(merge: (meeting: Meeting) => Row, atSchool: Row, atHome: Row): Row {
  // `atHome` is the hosted server's row. The school's row is `theirs` here and `ours` below, so on
  // equal times the school's has to win in both calls.
  const onHosted = merge({ ours: atHome, theirs: atSchool, hosted: true })
  // The school now merges what the hosted server made of both rows. An equal result means that
  // nothing is left to send back.
  const atSchoolToo = merge({ ours: atSchool, theirs: onHosted, hosted: false })
  expect(atSchoolToo).toEqual(onHosted)
  // The other order: the school meets the hosted row before that server has heard of the school's
  // change.
  expect(merge({ ours: atSchool, theirs: atHome, hosted: false })).toEqual(onHosted)
  return onHosted
}

// prettier-ignore
test.each<[string, atSchool: Row, atHome: Row, both: object]>([
  ['each change wins for what it has changed',
    row({ ...place, street: 'Lake' }, { '': 1, street: 5 }), row({ ...place, class: 'II-B', number: 9 }, { '': 1, class: 6, number: 6 }),
    { class: 'II-B', number: 9, street: 'Lake' }],
  ['what is valid only together wins together',
    row({ ...place, class: 'II-B', number: 0 }, { '': 1, class: 5, number: 5 }), row({ ...place, number: 9 }, { '': 1, number: 6 }),
    { class: 'I-A', number: 9 }],
  ['a copy replaces nothing that was made from it', row(place, 7), row({ ...place, street: 'Lake' }, { '': 7, street: 8 }), { street: 'Lake' }],
  ['of records without such times the later one wins whole', row({ ...place, number: 4 }, 8), row({ ...place, street: 'Lake' }, 7), { number: 4, street: 'Hill' }],
  ["of two seeds the school's own wins", row({ ...place, number: 4 }, 0), row(place, 0), { number: 4 }],
  ['both additions to a list stay, and a removal stays removed',
    row(list('a', 'b', 'c'), { '': 1, 'list/c': 5, 'list/': 5 }), row(list('b', 'd'), { '': 1, 'list/a': 4, 'list/d': 4, 'list/': 4 }), list('b', 'c', 'd')],
  ['a member is known by any of these names',
    row(list(...named(2)), { '': 1, 'list/id': 5, 'list/uid': 5, 'list/uuid': 5, 'list/productId': 5, 'list/key': 5 }), row(list(...named(1)), 3),
    list(...named(2))],
  ['nothing is a list without members', row({ list: null }, 1), row(list('a'), { '': 1, 'list/a': 5, 'list/': 5 }), list('a')],
  ['what one side has emptied stays so, but for what the other has changed since',
    row({ block: null }, { '': 1, 'block/in/street': 5, 'block/in/city': 5 }), row({ block: { in: { street: 'Lake', city: 'Pune' } } }, { '': 1, 'block/in/street': 6 }),
    { block: { in: expect.not.objectContaining({ city: 'Pune' }) } }],
  ['classes are added on both sides, below one standard',
    row(tree('A', 'B'), { '': 1, 'list/IV/children/B': 5 }), row(tree('A', 'C'), { '': 1, 'list/IV/children/C': 6 }), tree('A', 'B', 'C')],
  ['what is deleted stays so, and what is given too, whatever is later',
    row({ isDeleted: true, given: ['a'] }, 1), row({ isDeleted: false, given: ['b'] }, 2), { isDeleted: true, given: ['b', 'a'] }],
])('%s', (_, atSchool, atHome, both) => {
  const merge = (meeting: Meeting) => mergeRecords(meeting, { together: [['class', 'number']], lasting: ['isDeleted', 'given'] })
  expect(mergeBothWays(merge, atSchool, atHome)).toMatchObject(both)
})

test('the end of free work stays moved, though the other server has saved how long its tasks are now', () => {
  // The real parts tie `expiries` to `estimated_time`, which holds for exams only. Tied here too,
  // the hosted change at 6 would win for both and the school's new end from 5 would be lost.
  // Apart, `expiries` goes 5 against 1 to the school and `estimated_time` 6 against 1 to the
  // hosted server.
  const merge = (meeting: Meeting) => mergeAssignments(meeting, kinds.assignment)
  const homework = { isexam: false, commences: '1', expiries: '2', estimated_time: 60 }
  const [moved, longer] = [{ expiries: '3' }, { estimated_time: 70 }]
  const atSchool = row({ ...homework, ...moved }, { '': 1, expiries: 5 })
  const atHome = row({ ...homework, ...longer }, { '': 1, estimated_time: 6 })
  expect(mergeBothWays(merge, atSchool, atHome)).toMatchObject({ ...moved, ...longer })
})

/**
 * These three stand for the steps that `mergeLogs` ranks before it looks at times: 0 for waiting,
 * 1 for closed without an evaluation, 2 for evaluated.
 */
const waiting = { isEvaluated: 'pending' }
const closed = { isEvaluated: 'complete' }
const rated = { isEvaluated: 'complete', teacherEval: ['good'] }
/**
 * The place in the list is the page, and null makes a page that is empty on that server.
 */
const pages = (...uploads: (string | null)[]) => ({
  pagesRecord: uploads.map((recordedAudio) => ({ visitedOn: recordedAudio ? [recordedAudio] : [], recordedAudio })),
})

// prettier-ignore
test.each<[string, verb: string, atSchool: [object, Times | number], atHome: [object, Times | number], both: object]>([
  ['a waiting attempt replaces no evaluation', 'attemptAssignment', [waiting, 9], [rated, 2], rated],
  ['an evaluation replaces a book that was closed later', 'attemptAssignment', [closed, 9], [rated, 2], rated],
  ['of two evaluations the later wins', 'attemptAssignment', [rated, 2], [{ ...rated, comments: 'Well read' }, 3], { comments: 'Well read' }],
  ['a reading log has the pages of both, though each was begun without the other', 'readBook',
    [pages(null, 'two', 'old'), { '': 1, 'outcome/pagesRecord/1': 2, 'outcome/pagesRecord/2': 2 }],
    [pages('one', null, 'new'), { '': 3, 'outcome/pagesRecord/0': 4, 'outcome/pagesRecord/2': 4 }], pages('one', 'two', 'new')],
])('%s', (_, verb, atSchool, atHome, outcome) => {
  // In the first row the school's outcome is later, 9 against 2, but its rank is 0 against 2, so
  // the evaluation stays. In the third both rank 2 and the later time decides. In the last, page 1
  // was read at 2 and the hosted log was begun at 3: by time alone its empty page would win, and
  // joining the pages of both logs is what keeps 'two'.
  const log = ([outcome, times]: [object, Times | number]) => row({ verb, outcome }, times)
  expect(mergeBothWays(mergeLogs, log(atSchool), log(atHome))).toMatchObject({ outcome })
})
