/*
 * Lists calls that must get a caller nothing, each row naming the caller, the service and method,
 * the arguments and the expected outcome. The arguments are functions, so the ids of the people
 * and records they name are filled in only when a row is used. Rows of nobody expect 401, since no
 * session stands behind them. In the record service, a patch by id reads its record through the
 * caller's view and throws 404 where that shows none, whereas a patch with a null id finds an
 * empty list and changes nothing without an error. That is why similar rows can end in 404 or in
 * 0.
 */
import { fixedRoleUids } from '../built-in-roles'
import type { Refusal } from '../refusal'

/**
 * A fixed uid, known as soon as this module loads, so rows can use it without asking for it
 * through ids. Four rows send it as the roleId of a query. The row in which staff1 creates a
 * profile puts it in user_uid instead, where a role's uid stands in the place of a person's, and
 * expects 403.
 */
const LEARNER = fixedRoleUids.learner

// prettier-ignore
export const refusals: Refusal[] = [
  ['learner1', 'user-profile', 'find', (ids) => [{ query: { user_uid: [ids.learner2, ids.inBlue] } }], 0],
  ['learner1', 'user-profile', 'find', () => [{ query: { address: { city: 'Nashik' } } }], 0],
  ['learner1', 'user-profile', 'get', (ids) => [ids['profile of learner2']], 404],
  ['learner1', 'user-profile', 'patch', (ids) => [ids['profile of learner2'], { avatar: 'x' }], 404],
  ['learner1', 'user-profile', 'create', () => [{ user_uid: 'x' }], 403],
  ['learner1', 'users', 'find', (ids) => [{ query: { uid: ids.learner2 } }], 0],
  ['learner1', 'users', 'find', (ids) => [{ query: { passcode: { $ne: null }, uid: { $ne: ids.learner1 } } }], 0],
  ['learner1', 'users', 'patch', (ids) => [ids['account of learner2'], { status: false }], 404],
  ['learner1', 'users', 'patch', (ids) => [null, { status: false }, { query: { uid: [ids.learner2] } }], 0],
  ['learner1', 'users', 'patch', (ids) => [null, { password: null }, { query: { queryType: 'resetPasscode', uid: ids.learner2 } }], 403],
  ['learner1', 'user-roles', 'find', (ids) => [{ query: { user_id: ids.learner2 } }], 0],
  ['trainer1', 'users', 'find', (ids) => [{ query: { password_recovery: { $ne: null }, uid: ids.trainer2 } }], 0],
  ['trainer1', 'roles', 'create', () => [{ title: 'Head', permissions: { permissions: [] } }], 403],
  ['incharge', 'users', 'find', (ids) => [{ query: { uid: ids.inBlue } }], 0],
  ['incharge', 'users', 'patch', (ids) => [null, { status: false }, { query: { uid: [ids.inBlue] } }], 0],
  ['incharge', 'user-profile', 'patch', (ids) => [ids['profile of inBlue'], { status: 'lc' }], 404],
  ['incharge', 'users', 'patch', () => [null, { status: false }, { query: { uid: undefined } }], 400],
  ['nobody', 'getUserData', 'find', (ids) => [{ query: { site_uuid: ids.green, roleId: LEARNER } }], 401],
  ['trainer1', 'getUserData', 'find', () => [{ query: { roleId: LEARNER } }], 403],
  ['staff1', 'getUserData', 'patch', (ids) => [null, {}, { query: { uid: [ids.learner2] } }], 403],
  ['inBlue', 'getUserData', 'patch', (ids) => [null, {}, { query: { uid: [ids.learner2] } }], 0],
  ['incharge', 'getUserData', 'patch', (ids) => [null, {}, { query: { uid: [ids.incharge] } }], 403],
  ['incharge', 'getUserData', 'patch', (ids) => [null, {}, { query: { uid: [ids.admin] } }], 403],
  ['incharge', 'getUserData', 'patch', () => [null, {}, { query: { uid: { $ne: '' } } }], 400],
  ['parent1', 'getRoleOfUsersData', 'find', () => [{ query: { roleId: LEARNER } }], 403],
  ['inBlue', 'getRoleOfUsersData', 'find', () => [{ query: { roleId: LEARNER, belongs_to: 'rbtn_school_0_iv_b' } }], 0],
  ['nobody', 'verification', 'create', () => [{ data: { contact_type: 'email' } }], 401],
  ['learner1', 'verification', 'create', () => [{ data: { contact_type: 'email', referance_uuid: 'of somebody else' } }], 404],
  ['learner1', 'verification', 'find', () => [{ query: { data: { otp: { $ne: '' } } } }], 0],
  ['learner1', 'verification', 'patch', () => [1, { verification_status: 'Verified' }], 404],
  ['staff1', 'permissions', 'create', () => [{ title: 'everything' }], 403],
  ['staff1', 'user-profile', 'create', () => [{ user_uid: LEARNER }], 403],
  ['trainer1', 'user-profile', 'patch', (ids) => [ids['profile of learner2'], { status: 'lc' }], 403],
  ['staff1', 'users', 'find', (ids) => [{ query: { uid: ids.learner2, passcode: { $ne: null } } }], 0],
  ['nobody', 'user-profile', 'find', (ids) => [{ query: { site_uuid: ids.green } }], 401],
]
