import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['nobody', 'sync-database', 'patch', (ids) => [null, { siteUuid: ids.green }], 401],
  ['trainer1', 'sync-database', 'patch', () => [null, {}], 403],
  ['incharge', 'sync-database', 'patch', () => [null, {}], 403],
  ['admin', 'sync-database', 'find', () => [{ query: { getYearList: true } }], 403],
]
