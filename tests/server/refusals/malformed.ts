import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['nobody', '__proto__/name', 'find', () => [{}], 404],
  ['nobody', 'authentication', 'create', () => ['text'], 400],
  ['nobody', 'users', 'find', () => [{ query: { username: { $iLike: { toString: 1 } } } }], 400],
  ['nobody', 'users', 'find', () => [{ query: { username: '\0' } }], 400],
  ['learner1', 'roles', 'find', () => [{ query: { $or: [null] } }], 400],
  ['learner1', 'roles', 'find', () => [{ query: { $group: [] } }], 400],
  ['learner1', 'users', 'patch', (ids) => [null, { password_recovery: 1 }, { query: { uid: ids.learner1 } }], 400],
  ['incharge', 'defs', 'create', () => [{ keyid: 'site_config' }], 400],
  ['incharge', 'roles', 'patch', () => [[1], {}], 400],
  ['incharge', 'assignment', 'create', () => [{ learners: { learners: 'all' } }], 400],
]
