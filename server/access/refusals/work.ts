import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { actor: ids.learner2 } }], 0],
  ['learner1', 'user-logs', 'find', (ids) => [{ query: { $or: [{ actor: ids.learner2 }, { actor: ids.inBlue }] } }], 0],
  ['learner1', 'user-logs', 'find', () => [{ query: { session_uid: 'visit' } }], 0],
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
  ['trainer1', 'user-logs', 'remove', (ids) => [null, { query: { actor: ids.learner2, target: 'assignment for learner2', verb: 'attemptAssignment' } }], 403],
  ['incharge', 'user-logs', 'find', (ids) => [{ query: { actor: ids.inBlue } }], 0],
  ['nobody', 'user-logs', 'find', (ids) => [{ query: { site_uuid: ids.green } }], 401],
]
