/*
 * Checks for each kind of server which roles may sign in. A row gives the circumstances and the
 * roles expected to get through; the test tries every role in them and keeps those for which
 * `shutOut` returns no reason.
 */
import { expect, test } from 'vitest'
import { shutOut, type Arrival } from './shut-out'

const ROLES = ['Incharge', 'Admin', 'Trainer', 'staff', 'learner', 'parent']
/**
 * Synchronised, with web login off. This bars roles on the hosted server alone, which the last row
 * proves by using it on a school's own server.
 */
const atSchoolOnly = { isSync: 1, isWebLogin: 0 }

test.each<[string, Omit<Arrival, 'role'>, string[]]>([
  ["a school's own server", { hosted: false, isSchoolReady: true }, ['Incharge', 'Trainer', 'staff', 'learner']],
  ["a school's own server without a status record", { hosted: false }, ['Incharge', 'Trainer', 'staff', 'learner']],
  ["a school's own server, term stopped", { hosted: false, isSchoolReady: false }, ['Incharge', 'staff']],
  ['the hosted server', { hosted: true, isSchoolReady: true }, ROLES],
  ['the hosted server, term stopped', { hosted: true, isSchoolReady: false }, ['Incharge', 'staff']],
  [
    'the hosted server for a school that learns at school only',
    { hosted: true, syncData: atSchoolOnly },
    ['Incharge', 'Admin'],
  ],
  [
    'the hosted server for a school that also learns online',
    { hosted: true, syncData: { isSync: 1, isWebLogin: 1 } },
    ROLES,
  ],
  [
    "a school's own server that is synchronised",
    { hosted: false, syncData: atSchoolOnly },
    ['Incharge', 'Trainer', 'staff', 'learner'],
  ],
])('%s lets in', (_where, server, welcome) => {
  // `filter` keeps the order of `ROLES`, so the expected lists must follow it too.
  expect(ROLES.filter((role) => !shutOut({ ...server, role }))).toEqual(welcome)
})
