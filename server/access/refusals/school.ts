import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'defs', 'patch', () => [1, { keydata: {} }], 403],
  ['nobody', 'defs', 'find', (ids) => [{ query: { keyid: 'class_hierarchy', site_uuid: ids.green } }], 401],
]
