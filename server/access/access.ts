/*
 * Answers whether a caller may use a service's method or send a signal of the live class. Both
 * answers are plain lookups in constant tables, by the caller's kind: they read no database and
 * keep no state, so the same question gets the same answer until the tables are edited. For
 * services, a cell of letters is searched for the method's first letter; for signals, a list of
 * kinds is searched for the caller's. A new service stays closed to everyone here until it has a
 * row, whereas a new live call without an entry does not pass the type check.
 */
import type { LiveCalls } from '@records/live-session'
import { type Caller, employees, type Kind } from './caller'

/**
 * Who may call what, beside signing in and out. F find, G get, C create, P patch, R remove. Nobody: no one has signed
 * in on the connection.
 * Which rows of a table they reach stands in reach.ts; the finer rules of a write stand in the service's own file.
 */
// prettier-ignore
const rights: Record<string, [string, string, string, string, string, string]> = {
  //                            nobody   learner parent  trainer staff   manager
  'add-dynamic-roles-permissions': ['C',     '',     '',     '',     '',     ''],
  'add-product-data':          ['FP',    '',     '',     '',     '',     'FP'],
  'android-playstore-version': ['F',     'F',    'F',    'F',    'F',    'F'],
  assets:                      ['',      'F',    'F',    'F',    'F',    'F'],
  assignment:                  ['',      'F',    'F',    'FCP',  'FCP',  'FCP'],
  'assignment-overview':       ['',      '',     'F',    'F',    'F',    'F'],
  'default-school-setup-student':
                               ['',      '',     '',     '',     '',     'C'],
  defs:                        ['FC',    'F',    'F',    'F',    'F',    'FCP'],
  'files-read':                ['GP',    'G',    'G',    'G',    'G',    'G'],
  'get-assignment-by-status':  ['',      'F',    'F',    'F',    'F',    'F'],
  'get-assignment-filter':     ['',      'F',    'F',    'F',    'F',    'F'],
  'get-dashboard-learner-leaderboard-data':
                               ['',      '',     '',     'G',    'G',    'G'],
  'get-heatmap-data':          ['',      '',     '',     'FG',   'FG',   'FG'],
  'get-leader-board-data':     ['',      '',     '',     'F',    'F',    'F'],
  'get-branding-media':        ['F',     '',     '',     '',     '',     ''],
  'get-media-end-point':       ['F',     'F',    'F',    'F',    'F',    'F'],
  'get-server-role':           ['F',     'F',    'F',    'F',    'F',    'F'],
  'get-server-type':           ['F',     'F',    'F',    'F',    'F',    'F'],
  'get-svg-content':           ['',      'F',    'F',    'F',    'F',    'F'],
  'get-words':                 ['',      'F',    'F',    'F',    'F',    'F'],
  getRoleOfUsersData:          ['',      '',     '',     '',     '',     'F'],
  getUserData:                 ['',      '',     '',     '',     '',     'FP'],
  getclassreport:              ['',      '',     '',     'F',    'F',    'F'],
  'learners-assignment-list':  ['',      '',     '',     'F',    'F',    'F'],
  'learners-report':           ['',      '',     '',     'FG',   'FG',   'FG'],
  'load-audio-for-waves':      ['',      'F',    'F',    'F',    'F',    'F'],
  'load-media-from-live':      ['F',     '',     '',     '',     '',     'F'],
  'load-product-json':         ['F',     'F',    'F',    'F',    'F',    'F'],
  media:                       ['F',     'F',    'F',    'F',    'F',    'F'],
  permissions:                 ['',      'F',    'F',    'F',    'F',    'FCP'],
  'product-update-from-live':  ['',      '',     '',     '',     '',     'F'],
  'remove-uploaded-file':      ['',      'R',    'R',    'R',    'R',    'R'],
  'reports-all':               ['',      'F',    'F',    'F',    'F',    'F'],
  roles:                       ['',      'F',    'F',    'F',    'F',    'FCP'],
  'school-term':               ['',      '',     '',     '',     '',     'FCP'],
  'set-up':                    ['FG',    '',     '',     '',     '',     ''],
  'site-config':               ['',      '',     '',     '',     '',     'F'],
  'sync-database':             ['',      '',     '',     '',     '',     'FP'],
  tasks:                       ['',      'F',    'F',    'FCP',  'FCP',  'FCP'],
  'teacher-reports':           ['',      '',     '',     'F',    'F',    'F'],
  'teacherwise-usage':         ['',      '',     '',     'F',    'F',    'F'],
  'third-party-user-details':  ['F',     '',     '',     '',     '',     ''],
  uploads:                     ['',      'C',    'C',    'C',    'C',    'C'],
  'user-logs':                 ['F',     'FCP',  'FC',   'FCPR', 'FCPR', 'FCPR'],
  'user-profile':              ['',      'FGP',  'FGP',  'FGP',  'FGP',  'FGCP'],
  'user-roles':                ['',      'F',    'F',    'F',    'F',    'F'],
  users:                       ['FP',    'FP',   'FP',   'FP',   'FP',   'FP'],
  verification:                ['',      'FCP',  'FCP',  'FCP',  'FCP',  'FCP'],
  'who-is-online':             ['',      'FGP',  'FGP',  'FGP',  'FGP',  'FGP'],
}

/**
 * The column of each kind in `rights`, where column 0 is left for a connection without a caller.
 * The numbers have to follow the order of the cells in the rows. The compiler demands a number for
 * a new kind, but it can't notice two that are swapped, since every cell is a string: staff would
 * then simply have the rights of trainers.
 */
const places: Record<Kind, number> = { learner: 1, parent: 2, trainer: 3, staff: 4, manager: 5 }

/**
 * Refuses by default: a service without a row gives false, and so does an empty cell. Only the
 * first letter of the method is compared, which is enough to tell the five in the table apart.
 * `update` is refused everywhere, as no cell holds a U. A method with a name of its own would
 * count under its first letter, so `publish` would pass wherever P stands.
 */
export function mayCall(caller: Caller | undefined, service: string, method: string): boolean {
  // For `create` on `assignment`, a trainer leads to column 3, whose "FCP" holds the C: true. A
  // learner leads to column 1, whose "F" does not: false. Without a caller it is column 0, which
  // is empty there: false.
  return rights[service]?.[caller ? places[caller.kind] : 0]?.includes(method.charAt(0).toUpperCase()) ?? false
}

/** The same for the signals of the live class. Within a session, its own teacher and invitation decide. */
const signals: Record<keyof LiveCalls, Kind[]> = {
  'get-public-rooms': employees,
  openRoom: employees,
  removeFromRoomList: employees,
  removeParticipants: employees,
  'get-invitation': ['learner'],
  joinRoom: ['learner'],
  leaveRoom: [...employees, 'learner'],
  sendSignal: [...employees, 'learner'],
  sendText: [...employees, 'learner'],
}

/**
 * Needs a caller, so whoever asks has to deal with a connection that nobody has signed in on
 * beforehand. The name must be a key of `signals`: unlike `mayCall`, this has no fallback, and
 * another name would throw instead of giving false. A learner who asks for `joinRoom` gets true,
 * and a trainer gets false, because that list holds learners alone.
 */
export const maySignal = ({ kind }: Caller, name: keyof LiveCalls): boolean => signals[name].includes(kind)
