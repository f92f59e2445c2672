import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'assets', 'find', () => [{ query: {} }], 400],
  ['learner1', 'assets', 'find', () => [{ query: { asset_uid: { $ne: '' } } }], 400],
  ['learner1', 'assets', 'find', () => [{ query: { ofTasks: { $ne: '' } } }], 400],
  ['learner1', 'assets', 'find', () => [{ query: { ofTasks: 'task to come' } }], 0],
  ['learner1', 'uploads', 'create', () => [{ type: 'mediaTask', uri: '' }], 403],
  ['nobody', 'files-read', 'get', () => ['./../../../package.json'], 404],
  ['nobody', 'files-read', 'get', () => ['./../../../public/manuals/Level_1.html'], 401],
]
