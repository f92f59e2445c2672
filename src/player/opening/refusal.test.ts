/*
 * Checks when an assignment is refused, by its expiry, its kind and how far the learner has got,
 * with the clock stopped so that "today" stays the same.
 */
import { expect, test, vi } from 'vitest'
import { refusalOf } from './refusal'

// Vitest lifts this above the imports, so the stub is already in place when the refusal module
// loads.
vi.mock('@/api/server-client', () => ({ app: {} }))
vi.useFakeTimers({ now: new Date(2026, 2, 6, 9, 30) })

/**
 * Three days ahead of the stopped clock, so the rows that keep it are decided by kind and progress
 * alone.
 */
const exam = { isexam: true, tasktype: 'assets', expiries: new Date(2026, 2, 9).toISOString() } as const
const exercises = { ...exam, isexam: false }
/**
 * This moment is already over at half past nine, yet the assignment is still open: the day counts,
 * not the hour.
 */
const endsToday = new Date(2026, 2, 6, 0, 1).toISOString()
const endedYesterday = new Date(2026, 2, 5, 23, 59).toISOString()

test.each<[string, Parameters<typeof refusalOf>[0], string | undefined]>([
  ['ends today', { ...exercises, expiries: endsToday, assignmentperform: 'new' }, undefined],
  ['ended yesterday', { ...exercises, expiries: endedYesterday, assignmentperform: 'new' }, 'Assignment expired!'],
  ['exercises, begun', { ...exercises, assignmentperform: 'pending' }, undefined],
  ['exercises, done', { ...exercises, assignmentperform: 'finished' }, undefined],
  ['exam, new', { ...exam, assignmentperform: 'new' }, undefined],
  ['exam, begun', { ...exam, assignmentperform: 'pending' }, 'You can not resume/ restart this exam.'],
  ['exam, done', { ...exam, assignmentperform: 'finished' }, 'Exam Assignment can not be resume/restart.'],
  [
    'exam of media, begun',
    { ...exam, tasktype: 'media', assignmentperform: 'pending' },
    'Exam Assignment can not be resume/restart.',
  ],
  ['exam of media, done', { ...exam, tasktype: 'media', assignmentperform: 'finished' }, undefined],
])('%s', (_name, assignment, refusal) => {
  expect(refusalOf(assignment)).toBe(refusal)
})
