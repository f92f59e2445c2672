import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['nobody', '__proto__/name', 'find', () => [{}], 404],
  ['nobody', 'authentication', 'create', () => ['text'], 400],
  ['nobody', 'users', 'find', () => [{ query: { username: { $iLike: { toString: 1 } } } }], 400],
  ['nobody', 'users', 'find', () => [{ query: { username: '\0' } }], 400],
  ['incharge', 'roles', 'patch', () => [[1], {}], 400],
  ['incharge', 'assignment', 'create', () => [{ learners: { learners: 'all' } }], 400],
]
