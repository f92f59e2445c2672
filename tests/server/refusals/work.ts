/*
 * Lists calls on logs, assignments and tasks that must fail or reach nothing, each with its
 * expected answer. The rows take ids when they are called, and the helpers build bodies that are
 * complete, so that a row differs from a proper call in one respect. How a query is put matters:
 * `learner1` expects 0 records when naming the uid of a foreign task, but 403 when asking for
 * tasks with no uid or with `$ne`. Changing the log of `learner2` is 404 for `learner1`, and 403
 * for `learner2`, who tries to add comments to it.
 */
import type { Refusal } from '../refusal'

/**
 * One object shared by every attempt, so a test that changed it would change the later rows too.
 */
const outcome = { isEvaluated: 'auto', duration: 1, assetType: { group: 'practice', value: 'MC' } }
/**
 * Only the target varies, so the answer depends on it and on the caller: `learner1` expects 503
 * for `exam to come`, but 403 for `assignment for learner2`. One row spreads the result and sets
 * `context` to null, to get 400 from a learner whose assignment it is.
 */
const attempt = (target: string) => ({ verb: 'attemptAssignment', target, context: { taskID: 'task' }, outcome })
/**
 * The period is wide and the same for all, which leaves the tasks and the learner to decide. The
 * two rows of `inBlue` that expect 400 each have one foreign part: first a second task, `task for
 * learner2`, beside its own, then `learner1` as the learner.
 */
const assignment = (tasks: string[], learner: unknown) => ({
  tasks: { tasks },
  learners: { learners: [learner] },
  commences: '2026-01-01T00:00:00Z',
  expiries: '2099-01-01T00:00:00Z',
})

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { actor: ids.learner2 } }], 0],
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { $or: [{ actor: ids.learner2 }, { actor: ids.inBlue }] } }], 0],
  ['learner1', 'user-logs', 'find', () => [{ query: { session_uid: 'sitting' } }], 0],
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { site_uuid: ids.blue } }], 403],
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { type: 'sum_of_duration', actor: ids.learner2 } }], 403],
  ['trainer1', 'user-logs', 'find', () => [{ query: { type: 'sum_of_learner_duration' } }], 403],
  ['learner1', 'user-logs', 'patch', (ids) => [ids['log of learner2'], { outcome: {} }], 404],
  ['learner1', 'user-logs', 'remove', (ids) => [null, { query: { actor: ids.learner1, target: 'week 1', verb: 'attemptAssignment' } }], 403],
  ['learner1', 'user-logs', 'create', () => [{ verb: 'notification', context: { flag: true, text: 'Call me' } }], 403],
  ['learner1', 'assignment', 'find', () => [{ query: { uid: 'assignment for learner2' } }], 0],
  ['learner1', 'tasks', 'find', () => [{}], 403],
  ['learner1', 'tasks', 'find', () => [{ query: { uid: 'task for inBlue' } }], 0],
  ['learner1', 'tasks', 'create', () => [{ title: 'Mine' }], 403],
  ['trainer1', 'assignment', 'find', () => [{ query: { uid: 'assignment for learner2' } }], 0],
  ['staff1', 'assignment', 'create', (ids) => [assignment(['task for learner2'], ids.learner2)], 403],
  ['parent1', 'user-logs', 'find', (ids) => [{ query: { actor: ids.learner2 } }], 0],
  ['trainer2', 'user-logs', 'find', (ids) => [{ query: { actor: ids.learner2 } }], 0],
  ['trainer1', 'user-logs', 'remove', (ids) => [null, { query: { actor: ids.learner2, target: 'assignment for learner2', verb: 'attemptAssignment' } }], 403],
  ['incharge', 'user-logs', 'find', (ids) => [{ query: { actor: ids.inBlue } }], 0],
  ['nobody', 'user-logs', 'find', (ids) => [{ query: { site_uuid: ids.green } }], 401],
  ['learner1', 'tasks', 'find', () => [{ query: { uid: { $ne: '' } } }], 403],
  ['learner1', 'tasks', 'find', () => [{ query: { uid: ['task to come', 'task for learner2'] } }], 0],
  ['parent1', 'tasks', 'find', () => [{ query: { uid: 'task to come' } }], 0],
  ['learner1', 'assignment', 'find', () => [{ query: { uid: 'exam to come' } }], 0],
  ['parent1', 'get-assignment-by-status', 'find', () => [{ query: { uid: 'exam to come' } }], 0],
  ['inBlue', 'assignment', 'create', (ids) => [assignment(['task for inBlue', 'task for learner2'], ids.inBlue)], 400],
  ['inBlue', 'assignment', 'create', (ids) => [assignment(['task for inBlue'], ids.learner1)], 400],
  ['learner1', 'user-logs', 'create', () => [attempt('exam to come')], 503],
  ['learner1', 'user-logs', 'create', () => [attempt('made after the last backup')], 503],
  ['learner1', 'user-logs', 'create', () => [attempt('assignment for learner2')], 403],
  ['learner2', 'user-logs', 'create', () => [{ ...attempt('assignment for learner2'), context: null }], 400],
  ['parent1', 'user-logs', 'create', () => [attempt('assignment for learner2')], 403],
  ['inBlue', 'user-logs', 'create', () => [attempt('assignment for learner2')], 403],
  ['learner1', 'user-logs', 'create', () => [{ verb: 'evaluateAssignment' }], 403],
  ['learner1', 'user-logs', 'create', () => [{ verb: 'sync' }], 403],
  ['learner2', 'user-logs', 'patch', (ids) => [ids['log of learner2'], { outcome: { comments: 'Perfect' } }], 403],
]
