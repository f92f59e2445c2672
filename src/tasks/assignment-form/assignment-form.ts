/*
 * Holds the state of the form for an assignment and converts it from and to the stored record. A
 * stored assignment is laid over the values of a new form, so both start from the same shape.
 * Numbers that somebody types stay text until they are checked or stored. `assignmentOf` checks
 * nothing itself and relies on `faultOf` having found no fault.
 */
import type { Assignment, PlayerDefaults } from '@records/work/assignment'
import { EXAM_DEFAULTS, PRACTICE_OPTIONS } from '@records/work/player-defaults'
import { isOn } from '@records/is-on'
import type { Task } from '@records/work/task'
import type { Fault } from '../task-forms'

export interface AssignmentForm {
  tasktype: Task['tasktype']
  /** In the order chosen, which is the order of play. */
  tasks: Task[]
  title: string
  description: string
  remarks: string
  start: Date
  end?: Date
  /** Account ids. */
  learners: string[]
  isExam: boolean
  /** Minutes. Like the attempts, as typed. */
  examTime: string
  noofattempts: string
  options: Omit<PlayerDefaults, 'noofattempts'>
}

export const attemptsAtFirst = (tasktype: Task['tasktype']) => (tasktype === 'assets' ? '3' : '1')

export function newForm(tasks: Task[] = []): AssignmentForm {
  // The first task sets the type of the whole form.
  const tasktype = tasks[0]?.tasktype ?? 'assets'
  return {
    tasktype,
    tasks,
    title: '',
    description: '',
    remarks: '',
    start: toTheMinute(new Date()),
    learners: [],
    isExam: false,
    examTime: '0',
    noofattempts: attemptsAtFirst(tasktype),
    options: { ...PRACTICE_OPTIONS },
  }
}

export function formOf(assignment: Assignment, tasks: Task[]): AssignmentForm {
  const form = newForm(tasks)
  // The attempts are taken out of the switches because the form keeps them apart, as text.
  const { noofattempts, ...options } = assignment.defaults?.defaults ?? {
    ...PRACTICE_OPTIONS,
    noofattempts: form.noofattempts,
  }
  // Older assignments keep their switches as text.
  for (const [name, value] of Object.entries(options)) Object.assign(form.options, { [name]: isOn(value) })
  // An exam's seconds go back to minutes, 3600 to '60'; without an exam the field starts at '0'.
  // The learners are copied, so that changes to the form's list leave the record alone.
  return {
    ...form,
    title: assignment.title,
    description: assignment.description ?? '',
    remarks: assignment.remarks ?? '',
    start: new Date(assignment.commences),
    end: new Date(assignment.expiries),
    learners: [...assignment.learners.learners],
    isExam: assignment.isexam,
    examTime: String(assignment.isexam ? assignment.estimated_time / 60 : 0),
    noofattempts: String(noofattempts),
  }
}

/** The switch keeps its state while a book or a film hides it. */
const isExam = (form: AssignmentForm) => form.isExam && form.tasktype === 'assets'

/** Seconds. */
export const timeOf = (tasks: Task[]) => tasks.reduce((sum, task) => sum + task.estimated_time, 0)

/** The first thing that is wrong. `former` are the learners who have the assignment already. */
export function faultOf(form: AssignmentForm, former: string[] = []): Fault | undefined {
  const { title, tasks, start, end, learners } = form
  // Without an exam the length counts as 0, and the window below only has to be longer than
  // nothing.
  const minutes = isExam(form) ? Number(form.examTime) : 0
  const attempts = Number(form.noofattempts)
  if (!title) return ['title', 'Assignment Name', 'Please enter assignment']
  if (!tasks.length) return ['tasks', 'Select Task', 'Please select task']
  if (!end) return ['end', 'End date', 'Please select end date']
  if (start > end) return ['end', 'Error in date', 'End Date should be future date']
  if (end.getTime() - start.getTime() <= minutes * 60_000) {
    return ['end', 'Error in date', 'Exam duration should be less than time window for exam']
  }
  if (!learners.length) return ['learners', 'Select Student', 'Select at least one learner to assign task']
  // The negation also catches text that is no number: every comparison with NaN is false, so
  // `attempts < 1 || attempts > 9` would let it through. The exam's time below is tested the same
  // way.
  if (!(attempts >= 1 && attempts <= 9)) {
    // An exam hides the attempts: its switch shows them again.
    return [isExam(form) ? 'isExam' : 'noofattempts', 'Defaluts Error', 'Up to 9 attempts allowed']
  }
  if (isExam(form) && !(minutes > 0 && minutes <= 60)) {
    return ['examTime', 'E-Exam', 'E-Exam time should be between 0 to 60 minutes.']
  }
  // Learners may be added, but each of the former ones has to stay.
  if (former.some((uid) => !learners.includes(uid))) {
    return ['learners', 'Defaluts Error', 'You can not remove old students!!']
  }
  return undefined
}

export function assignmentOf(form: AssignmentForm): Partial<Assignment> {
  const noofattempts = form.tasktype === 'assets' ? Number(form.noofattempts) : 1
  // For an exam the record takes the typed time, 60 minutes as 3600 seconds, and the fixed exam
  // defaults in place of the form's switches and attempts. Otherwise it takes the sum of the
  // tasks' times.
  return {
    title: form.title,
    tasks: { tasks: form.tasks.map(({ uid }) => uid) },
    learners: { learners: form.learners },
    commences: toTheMinute(form.start).toISOString(),
    expiries: form.end?.toISOString(),
    isDeleted: false,
    estimated_time: isExam(form) ? Math.round(Number(form.examTime) * 60) : timeOf(form.tasks),
    description: form.description,
    remarks: form.remarks,
    defaults: { defaults: isExam(form) ? EXAM_DEFAULTS : { ...form.options, noofattempts, showattemptpopup: true } },
    isexam: isExam(form),
  }
}

/**
 * `setSeconds` changes its date in place and returns a number, hence the copy inside and the new
 * Date around it.
 */
const toTheMinute = (instant: Date) => new Date(new Date(instant).setSeconds(0, 0))
