import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['nobody', 'users', 'find', (ids) => [{ query: { site_uuid: ids.green } }], 401],
  ['nobody', 'users', 'find', (ids) => [{ query: { site_uuid: ids.green, $limit: -1 } }], 0],
  ['nobody', 'users', 'find', (ids) => [{ query: { site_uuid: ids.green, username: { $iLike: '%' } } }], 0],
  ['nobody', 'users', 'find', () => [{ query: { passcode: '' } }], 0],
  ['nobody', 'users', 'find', () => [{ query: { passcode: { $ne: 'x' } } }], 0],
  ['nobody', 'users', 'patch', (ids) => [ids['account of learner2'], { username: 'x@green', password: 'x' }, { query: { passcode: '' } }], 403],
]
