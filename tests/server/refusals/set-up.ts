import type { Refusal } from '../refusal'

// prettier-ignore
export const refusals: Refusal[] = [
  ['nobody', 'set-up', 'find', () => [{}], 401],
  ['nobody', 'set-up', 'get', () => ['a guessed ticket'], 401],
  ['nobody', 'add-dynamic-roles-permissions', 'create', (ids) => [{ site_uuid: ids.green, ticket: 'x'.repeat(32) }], 401],
  ['nobody', 'add-product-data', 'patch', () => [null, {}, { query: { type: 'install' } }], 401],
  ['nobody', 'defs', 'create', (ids) => [{ site_uuid: ids.green, keyid: 'status', keydata: {} }], 401],
  ['nobody', 'files-read', 'patch', (ids) => ['./../../../.whoami', { customer_uuid: ids.green }], 401],
  ['nobody', 'load-product-json', 'find', () => [{ query: { init: true } }], 401],
  ['nobody', 'load-media-from-live', 'find', () => [{}], 401],
  ['nobody', 'get-branding-media', 'find', () => [{}], 401],
  ['trainer1', 'add-product-data', 'patch', () => [null, {}, { query: { type: 'update' } }], 403],
  ['incharge', 'add-product-data', 'patch', () => [null, {}, { query: { type: 'update' } }], 403],
  ['admin', 'product-update-from-live', 'find', () => [{}], 403],
  ['incharge', 'uploads', 'create', () => [{ uri: 'data:application/zip;base64,' }], 403],
  ['trainer1', 'site-config', 'find', () => [{}], 403],
]
