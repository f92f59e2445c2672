import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'defs', 'patch', () => [1, { keydata: {} }], 403],
  ['nobody', 'defs', 'find', (ids) => [{ query: { keyid: 'class_hierarchy', site_uuid: ids.green } }], 401],
  ['incharge', 'defs', 'create', () => [{ keyid: 'class_hierarchy', keydata: { children: [{ id: 'x' }] } }], 400],
  ['nobody', 'school-term', 'find', () => [], 401],
  ['learner1', 'school-term', 'patch', () => ['stop', {}], 403],
  ['admin', 'school-term', 'patch', () => ['stop', {}], 403],
  ['staff1', 'school-term', 'create', () => [{}], 403],
  ['inBlue', 'school-term', 'patch', (ids) => ['stop', {}, { query: { site_uuid: ids.green } }], 403],
  ['nobody', 'default-school-setup-student', 'create', () => [[]], 401],
  ['trainer1', 'default-school-setup-student', 'create', () => [[]], 403],
  ['inBlue', 'default-school-setup-student', 'create', (ids) => [[{ studentId: 'IVA', totalStudent: 1, classId: 'rbtn_school_0_iv_a', siteUid: ids.green }]], 403],
]
