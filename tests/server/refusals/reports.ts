/*
 * Lists calls to the report services that must give the caller nothing of other people's work,
 * each with the code or the count of 0 expected. Every row holds a function, so that the ids are
 * filled in when the call is made, while `fourA`, `foreign` and `year` are fixed when the module
 * loads. The same request can have different answers by role: for the overview of `foreign`,
 * `learner1` expects 403, but `parent1` and `trainer1` expect 404. `inBlue` expects 0 records from
 * most services, and 404 where one assignment is asked for by its uid.
 */
import { divisionId } from '../../../server/demo/demo-school'
import type { Refusal } from '../refusal'

/**
 * Derived with the demo school's own function, so that the rows name a class by the id that the
 * demo data would give it. With a mistyped id, rows that expect 0 could pass merely because no
 * such class exists.
 */
const fourA = divisionId('IV', 'A')
/** Given by trainer2 to learner2, who is no child of parent1. */
const foreign = 'assignment for learner2'
/**
 * The current year by the local clock, read once. The row of `inBlue` expects 0 records, and a
 * fixed year would in time hold no activity, which could give 0 to anybody.
 */
const year = new Date().getFullYear()

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'assignment-overview', 'find', (ids) => [{ query: { assignmentUid: foreign, user_uid: [ids.learner2] } }], 403],
  ['parent1', 'assignment-overview', 'find', (ids) => [{ query: { assignmentUid: foreign, user_uid: [ids.learner2] } }], 404],
  ['trainer1', 'assignment-overview', 'find', (ids) => [{ query: { assignmentUid: foreign, user_uid: [ids.learner2] } }], 404],
  ['learner1', 'get-assignment-filter', 'find', (ids) => [{ query: { created_by: ids.trainer2 } }], 0],
  ['trainer1', 'get-assignment-filter', 'find', (ids) => [{ query: { created_by: ids.trainer2 } }], 0],
  ['inBlue', 'get-assignment-filter', 'find', (ids) => [{ query: { created_by: ids.trainer2 } }], 0],
  ['nobody', 'get-assignment-filter', 'find', () => [{}], 401],
  ['parent1', 'get-heatmap-data', 'get', () => [foreign], 403],
  ['trainer1', 'get-heatmap-data', 'find', () => [{ query: { assignmentId: foreign, classId: fourA } }], 404],
  ['inBlue', 'get-heatmap-data', 'get', () => [foreign], 404],
  ['learner1', 'get-leader-board-data', 'find', () => [{ query: { assignmentData: { uid: foreign }, classId: 'all' } }], 403],
  ['trainer1', 'get-leader-board-data', 'find', (ids) => [{ query: { assignmentData: { uid: foreign, created_by: ids.trainer1 }, classId: 'all' } }], 404],
  ['learner1', 'get-dashboard-learner-leaderboard-data', 'get', () => [fourA], 403],
  ['trainer2', 'get-dashboard-learner-leaderboard-data', 'get', () => [fourA], 0],
  ['inBlue', 'get-dashboard-learner-leaderboard-data', 'get', () => [fourA], 0],
  ['parent1', 'getclassreport', 'find', () => [{ query: { class: fourA } }], 403],
  ['inBlue', 'getclassreport', 'find', () => [{ query: { class: fourA } }], 0],
  ['learner1', 'learners-assignment-list', 'find', (ids) => [{ query: { learnerId: ids.learner2 } }], 403],
  ['trainer2', 'learners-assignment-list', 'find', (ids) => [{ query: { learnerId: ids.learner1, createdBy: ids.trainer1 } }], 0],
  ['learner1', 'learners-report', 'find', (ids) => [{ query: { learnerId: ids.learner2 } }], 403],
  ['trainer2', 'learners-report', 'find', (ids) => [{ query: { learnerId: ids.learner1, user_id: null } }], 0],
  ['inBlue', 'learners-report', 'find', (ids) => [{ query: { learnerId: ids.learner1 } }], 0],
  ['learner1', 'reports-all', 'find', (ids) => [{ query: { type: 'activityReport', actor: ids.learner2, year } }], 403],
  ['parent1', 'reports-all', 'find', () => [{ query: { type: 'loginCount' } }], 403],
  ['trainer1', 'reports-all', 'find', () => [{ query: { type: 'hodeActivityReport', role: null } }], 403],
  ['inBlue', 'reports-all', 'find', (ids) => [{ query: { type: 'activityReport', actor: ids.learner2, year } }], 0],
  ['learner1', 'teacher-reports', 'find', (ids) => [{ query: { reportType: 'teacherWise', user_uid: [ids.trainer1] } }], 403],
  ['trainer2', 'teacher-reports', 'find', (ids) => [{ query: { reportType: 'teacherWise', user_uid: [ids.learner1] } }], 0],
  ['inBlue', 'teacher-reports', 'find', (ids) => [{ query: { reportType: 'teacherWise', user_uid: [ids.trainer1] } }], 0],
  ['parent1', 'teacherwise-usage', 'find', (ids) => [{ query: { user_uid: [ids.trainer1] } }], 403],
  ['inBlue', 'teacherwise-usage', 'find', (ids) => [{ query: { user_uid: [ids.trainer1] } }], 0],
]
