/*
 * Tries the two steps of the guard as tables, with no router and no server. Rows of the first go
 * to `decide` and state only how they differ from a usual navigation; rows of the second go to
 * `decideWithServer`, there with nobody signed in. Both name their screens by the keys of one
 * record, so a misspelt screen is a type error.
 */
import { expect, test } from 'vitest'
import { decide, decideWithServer, type Decision, type Navigation, type ServerState } from './guard'

/**
 * Two details carry weight. `editProfile` has no name, and that is what lets it open from a
 * running exam. `partner` has a slash in its query, so its address splits into enough parts to
 * look handed over; only `matched` tells it apart.
 */
const screens = {
  login: { fullPath: '/', path: '/', name: 'login', matched: true },
  welcome: { fullPath: '/welcome', path: '/welcome', name: 'welcome', matched: true },
  dashboard: { fullPath: '/dashboard', path: '/dashboard', name: 'dashboard', matched: true, framed: true },
  assignments: { fullPath: '/assi-list', path: '/assi-list', name: 'assi-list', matched: true, framed: true },
  editProfile: { fullPath: '/edit-profile', path: '/edit-profile', matched: true, framed: true },
  exercise: { fullPath: '/ex-content-page', path: '/ex-content-page', name: 'ex-content-page', matched: true },
  partner: { fullPath: '/partnerlogin/7?q=a/b', path: '/partnerlogin/7', name: 'partnerlogin', matched: true },
  handedOver: { fullPath: '/in/token/anita@green/s1', path: '/in/token/anita@green/s1', matched: false },
} satisfies Record<string, Navigation['to']>
type Screen = keyof typeof screens

const phone = { phoneApp: true }
const signedOut = { signedIn: false }

test.each<[from: Screen, to: Screen, Partial<Navigation>, Decision]>([
  ['dashboard', 'login', {}, 'stay'],
  ['dashboard', 'login', phone, 'leave the app'],
  ['assignments', 'login', {}, 'allow'],
  ['assignments', 'login', phone, { open: '/dashboard' }],
  ['login', 'dashboard', {}, 'allow'],
  ['login', 'dashboard', { sessionKnown: false }, { open: '/' }],
  ['login', 'dashboard', { sessionKnown: false, desktopShell: true }, 'allow'],
  ['exercise', 'assignments', {}, 'allow'],
  ['exercise', 'assignments', { examRunning: true }, 'ask about the exam'],
  // The browser's Back: an exam that was left by accident could not be opened again.
  ['exercise', 'dashboard', { examRunning: true }, 'ask about the exam'],
  ['exercise', 'editProfile', { examRunning: true }, 'allow'],
  ['login', 'handedOver', {}, 'ask the server'],
  ['login', 'dashboard', signedOut, { open: '/' }],
  // The browser's Back after signing out.
  ['login', 'assignments', signedOut, { open: '/' }],
  ['dashboard', 'login', signedOut, 'ask the server'],
])('from %s to %s, %o: %o', (from, to, circumstances, decision) => {
  // Somebody signed in, in a browser, with the right role and no exam. The circumstances of a row
  // are spread after these and so win.
  const usual = {
    signedIn: true,
    meantForRole: true,
    phoneApp: false,
    desktopShell: false,
    sessionKnown: true,
    examRunning: false,
  }
  expect(decide({ ...usual, ...circumstances, from: screens[from], to: screens[to] })).toEqual(decision)
})

/**
 * What `handedOver` makes of "/in/token/anita@green/s1": split at the slashes it gives "", "in",
 * "token", "anita@green" and "s1", of which the first two are skipped.
 */
const token = { accessToken: 'token', username: 'anita@green', siteUid: 's1' }
const hosted = { hosted: true, ready: true }
const ready = { hosted: false, ready: true }
const empty = { hosted: false, ready: false }

// An undefined server is one that has not answered: the login screen opens all the same. The
// handed-over address is read only where the server is hosted.
test.each<[to: Screen, server: ServerState | undefined, Decision]>([
  ['login', ready, 'allow'],
  ['welcome', ready, { open: '/' }],
  ['login', empty, { open: '/welcome' }],
  ['welcome', empty, 'allow'],
  ['login', hosted, 'allow'],
  ['partner', hosted, 'allow'],
  ['handedOver', hosted, { signInWith: token }],
  ['handedOver', ready, 'allow'],
  ['login', undefined, 'allow'],
])('signed out, to %s, the server being %o: %o', (to, server, decision) => {
  expect(decideWithServer(screens[to], false, server)).toEqual(decision)
})
