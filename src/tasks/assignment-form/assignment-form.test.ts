/*
 * Checks which fault of a filled form is told first, what is stored of it, and that a stored
 * assignment survives the way into the form and back. The cases change a few fields of one form
 * that has no fault as it stands.
 */
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import { expect, test } from 'vitest'
import { type AssignmentForm, assignmentOf, faultOf, formOf, newForm } from './assignment-form'

const tasks = [
  { uid: 'second', tasktype: 'assets', estimated_time: 300 },
  { uid: 'first', tasktype: 'assets', estimated_time: 90 },
] as Task[]
const after = (minutes: number) => new Date(2026, 2, 6, 9, minutes)
/**
 * The window of 61 minutes is one longer than the longest exam allowed, so an exam of 60 still
 * fits.
 */
const filled = { ...newForm(tasks), title: 'Week 1', start: after(0), end: after(61), learners: ['diya', 'zoya'] }

// Several cases hold two faults at once, to pin down which is told first. An end at 60 minutes
// fails with an exam of 60, because the window must be longer than the exam and not just equal.
test.each<[Partial<AssignmentForm>, string | undefined]>([
  [{ title: '', tasks: [] }, 'Please enter assignment'],
  [{ tasks: [], end: undefined }, 'Please select task'],
  [{ end: undefined, learners: [] }, 'Please select end date'],
  [{ end: after(-1) }, 'End Date should be future date'],
  [{ end: after(0), learners: [] }, 'Exam duration should be less than time window for exam'],
  [{ isExam: true, examTime: '60', end: after(60) }, 'Exam duration should be less than time window for exam'],
  [{ isExam: true, examTime: '60' }, undefined],
  [{ isExam: false, examTime: '90' }, undefined],
  [{ isExam: true, examTime: '90', tasktype: 'media' }, undefined],
  [{ learners: [], noofattempts: '' }, 'Select at least one learner to assign task'],
  [{ noofattempts: '', isExam: true }, 'Up to 9 attempts allowed'],
  [{ isExam: true, examTime: '' }, 'E-Exam time should be between 0 to 60 minutes.'],
  [{ isExam: true, examTime: '61', end: after(90) }, 'E-Exam time should be between 0 to 60 minutes.'],
  [{ learners: ['zoya'] }, 'You can not remove old students!!'],
])('%o: %s', (changes, detail) => {
  expect(faultOf({ ...filled, ...changes }, ['diya'])?.[2]).toBe(detail)
})

// After the changes come `isexam`, the stored seconds and the player's defaults. An exam of 60
// minutes gives 3600; the media case ignores the exam switch and keeps the tasks' own 300 + 90 =
// 390.
test.each<[Partial<AssignmentForm>, boolean, number, object]>([
  [{ noofattempts: '5' }, false, 390, { noofattempts: 5, shufflefunctionality: true }],
  [{ isExam: true, examTime: '60' }, true, 3600, { noofattempts: 1, shufflefunctionality: false }],
  [{ isExam: true, examTime: '60', tasktype: 'media' }, false, 390, { noofattempts: 1, shufflefunctionality: true }],
])('what is stored of %o', (changes, isexam, estimated_time, defaults) => {
  const stored = { tasks: { tasks: ['second', 'first'] }, isexam, estimated_time, defaults: { defaults } }
  expect(assignmentOf({ ...filled, ...changes })).toMatchObject(stored)
})

test('an update writes back what the form has no control for', () => {
  const options = { ...filled.options, showgotofunctionality: true, showresetfunctionality: false }
  const stored = assignmentOf({ ...filled, remarks: 'From last year', options }) as Assignment
  expect(assignmentOf(formOf(stored, tasks))).toEqual(stored)
  // Without stored defaults, the attempts fall back on the '3' of a new form with assets.
  expect(formOf({ ...stored, defaults: null }, tasks)).toMatchObject({ noofattempts: '3', options: filled.options })
})
