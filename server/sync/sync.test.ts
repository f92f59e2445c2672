/*
 * Runs a hosted server and a school's own server side by side and checks what a synchronisation
 * carries between them, what it refuses and how it goes on after a fault. The tests share the two
 * servers and their data, and so run in order on what earlier ones have left. A test usually
 * changes rows on one side or both, may disturb the line through onLine, then synchronises and
 * compares the counts or asks the other server. The last ones speak to the hosted server directly
 * with a school's key, past the code that synchronises.
 */
import { rename } from 'node:fs/promises'
import type { UserProfile } from '@records/people/user-profile'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { type TestClient, wav } from '../../tests/server/test-server'
import { green, keyOf, startTwoServers, type TestServer, type TwoServers, uidOf } from '../../tests/server/two-servers'
import { sql } from '../database/sql'
import { blueHarbour } from '../demo/blue-harbour'
import { filePlaces } from '../files/places'
import { roleUid } from '../school/first-roles'
import { replacePassword } from '../set-up/first-accounts'
import { FORM } from './calls'
import { kinds } from './kinds'

let both: TwoServers
let hosted: TestServer
let school: TestServer
let incharge: TestClient
beforeAll(async () => {
  both = await startTwoServers()
  ;({ hosted, school, incharge } = both)
})
// Ends the disturbance of the test before. The function given to onLine is asked with the name of
// each call and its service: false or nothing lets the call pass, true cuts the line, and a number
// is the status that comes back instead.
beforeEach(() => both.onLine(() => false))
afterAll(() => both.close())

const sync = () => both.sync()
const syncToTheSame = () => both.syncToTheSame()
const NOTHING = { LocalToWeb: {}, WebToLocal: {} }

/**
 * Takes the first year and month listed, and the last entry of the last day. The text is base64;
 * what stands in front of ' - info: ' is cut off, so that the rest can be parsed as the run.
 */
async function lastLog() {
  const logs = incharge.service('sync-database')
  const [year] = await logs.find({ query: { getYearList: true } })
  const [month] = await logs.find({ query: { getYearList: false, dir: `sync-logs/${year}` } })
  const days = await logs.find({ query: { readLog: true, logFile: `sync-logs/${year}/${month}` } })
  return JSON.parse(atob(String(Object.values(days).flat().at(-1))).replace(/.*? - info: /, ''))
}

/**
 * Writes straight into the table, as thousands of calls would be slow. Each row has a uid of its
 * own and is_synced = false, which leaves it waiting for the next run.
 */
const addLogs = ({ database }: TestServer, count: number, verb: string, session = '') =>
  database.rows(sql`
    INSERT INTO user_logs (site_uuid, is_synced, uid, actor, verb, target, session_uid)
    SELECT ${green}, false, gen_random_uuid(), ${uidOf('learner1')}, ${verb}, 'exam', ${session}
    FROM generate_series(1, ${count}::integer)`)

/**
 * Works on the hosted server first and on the school's only when that is done. Lists that are
 * filled on the way therefore have the hosted server's entry first.
 */
const onBoth = (work: (office: TestClient, server: TestServer) => Promise<unknown>) =>
  [hosted, school].reduce(
    (before, server) => before.then(async () => work(await server.signIn('incharge@green'), server)),
    Promise.resolve<unknown>(undefined),
  )

test('what both servers have made themselves becomes one, and the next run has nothing to do', async () => {
  await onBoth(async (office, server) => {
    const permission = await office.service('permissions').create({ title: 'lendBooks' })
    const role = await office
      .service('roles')
      .create({ title: 'Librarian', permissions: { permissions: [permission.uid] } })
    // The names differ, so that the two accounts can live together after the run. The role and the
    // permission have the same title on both servers.
    const userName = `${server === hosted ? 'far' : 'near'}@green`
    await office.service('user-profile').create({ user_uid: role.uid, userName, password: 'a password' })
    const book = { verb: 'readBook', target: '', context: { assetId: 'a book' }, outcome: { pagesRecord: [] } }
    await (await server.signIn('learner1@green')).service('user-logs').create(book)
  })
  await syncToTheSame()
  expect(await sync()).toEqual(NOTHING)

  expect((await school.signIn('far@green', 'a password')).session.role.title).toBe('Librarian')
  expect((await hosted.signIn('near@green', 'a password')).session.role.title).toBe('Librarian')
  // A run for one school must leave no users of the other demo school on this server.
  expect(await school.database.rows(sql`SELECT FROM users WHERE site_uuid = ${blueHarbour.uuid}`)).toEqual([])
})

test('a later sign-in undoes no new password and no deactivation, and these end the sessions', async () => {
  const office = await hosted.signIn('incharge@green')
  await replacePassword(hosted.database, 'learner2@green', 'a new password')
  await office.service('users').patch(null, { status: false }, { query: { uid: uidOf('learner3') } })
  const learners = await Promise.all(['learner2', 'learner3'].map((name) => school.signIn(`${name}@green`)))
  // Signing in changes the users row at the school after the hosted server has changed it. If the
  // newer row simply won as a whole, the old password and the active status would come back.
  for (const { service, session } of learners) await service('users').patch(session.user.id, { loggedin: true })

  await syncToTheSame()
  for (const { service } of learners) await expect(service('users').find()).rejects.toMatchObject({ code: 401 })
  await school.signIn('learner2@green', 'a new password')
  await expect(school.signIn('learner3@green')).rejects.toMatchObject({ code: 401 })
})

test('a deleted person and a reset exam do not come back, with what the other side has added meanwhile', async () => {
  await addLogs(school, 2, 'attemptAssignment', 'first sitting')
  await sync()
  // This record has not travelled when the exam is reset on the hosted server. It must disappear
  // all the same, together with the two that have.
  await addLogs(school, 1, 'attemptAssignment', 'first sitting')
  const office = await hosted.signIn('incharge@green')
  const exam = { actor: uidOf('learner1'), target: 'exam', verb: 'attemptAssignment' }
  await office.service('user-logs').remove(null, { query: exam })
  await addLogs(hosted, 1, 'attemptAssignment', 'second sitting')
  const person = { uid: [uidOf('learner4')] }
  await incharge.service('getUserData').patch(null, {}, { query: person })
  // The person has just been deleted at the school, and this change on the hosted server is later.
  // It must not bring the profile back.
  await office.service('user-profile').patch(null, { roll_no: 40 }, { query: { user_uid: person.uid } })

  await sync()
  await syncToTheSame()
  expect((await incharge.service('user-logs').find({ query: exam })).data).toMatchObject([
    { session_uid: 'second sitting' },
  ])
  expect((await office.service('user-profile').find({ query: { user_uid: person.uid } })).total).toBe(0)
})

test.each([
  ['comes down', { WebToLocal: { uploads: 1 } }],
  ['goes up', { LocalToWeb: { uploads: 1 } }],
])('a file of several pieces %s with its record, and goes when it is removed', async (way, moved) => {
  const [from, to] = way === 'goes up' ? [school, hosted] : [hosted, school]
  // 'ftyp' from the fifth byte on marks an MP4 file. With 40,000 UUIDs of 36 bytes the film has
  // 1,440,008 bytes, and as these all differ, a piece that is lost, repeated or out of place shows
  // in the comparison.
  const film = Buffer.concat([
    Buffer.from('....ftyp'),
    ...Array.from({ length: 40_000 }, () => Buffer.from(crypto.randomUUID())),
  ])
  const trainer = await from.signIn('trainer1@green')
  const { id } = await trainer.service('uploads').create({ type: 'mediaTask', uri: `data:,${film.toString('base64')}` })
  // The file is asked for under the id that it was given on the first server, so the id has to
  // travel unchanged.
  const onOther = () => fetch(`${to.address}/media/userUploadedData/${id}`)
  expect(await sync()).toMatchObject(moved)
  expect(film.equals(Buffer.from(await (await onOther()).arrayBuffer()))).toBe(true)

  await trainer.service('remove-uploaded-file').remove(null, { query: { files: [id] } })
  await sync()
  expect((await onOther()).status).toBe(404)
})

test('a file that is not found waits, and all else travels', async () => {
  const { service } = await school.signIn('learner1@green')
  const uri = `data:audio/wav;base64,${wav().toString('base64')}`
  const { id } = await service('uploads').create({ type: 'recording', uri })
  const { uploads } = filePlaces(school.settings)
  // The record is there and its file is not. The run leaves the upload waiting without calling
  // that a failure, so it answers with counts and not with a text.
  await rename(uploads, `${uploads} elsewhere`)
  await addLogs(school, 1, 'login')
  expect(await sync()).toEqual({ LocalToWeb: { 'user-logs': 1 }, WebToLocal: {} })

  await rename(`${uploads} elsewhere`, uploads)
  expect(await syncToTheSame()).toEqual({ LocalToWeb: { uploads: 1 }, WebToLocal: {} })
  expect((await fetch(`${hosted.address}/media/userUploadedData/${id}`)).status).toBe(200)
})

test('a run of 5,000 records is cut in the middle, on its way up and on its way down', async () => {
  await addLogs(school, 2500, 'login')
  await addLogs(hosted, 2500, 'login')
  const logins = async ({ database }: TestServer) =>
    (
      await database.rows<{ sum: string }>(
        sql`SELECT sum(logs) FROM log_sums WHERE site_uuid = ${green} AND verb = 'login'`,
      )
    )[0]?.sum
  // Taken after the school's own 2,500 have been added. Only the 2,500 from the hosted server are
  // still to come, hence before + 2500 at the end.
  const before = Number(await logins(school))

  const faults = { takeChanges: true, listChanges: 502 }
  // Two runs, each cut at its third batch of logs: the first on the way up, the second on the way
  // down. The second run first finishes what the first has left, which is why its log has no error
  // for LocalToWeb.
  for (const [cutAt, fault] of Object.entries(faults)) {
    let batches = 0
    both.onLine((name, serviceName) => name === cutAt && serviceName === 'user-logs' && ++batches === 3 && fault)
    expect(await sync()).toBe('Sync did not complete (user-logs). The hosted server cannot be reached.')
  }
  expect((await lastLog()).error).toMatchObject({
    LocalToWeb: [],
    WebToLocal: [{ serviceName: 'user-logs', records: 800 }],
  })

  // Two batches came down before the cut, 800 records in all, and are not sent again: 2,500 - 800
  // = 1,700.
  expect(await syncToTheSame()).toEqual({ LocalToWeb: {}, WebToLocal: { 'user-logs': 1700 } })
  // The sums would be too high if a record had been counted twice after a cut. The database gives
  // a sum as text, so the expected values are texts too.
  expect([await logins(school), await logins(hosted)]).toEqual([`${before + 2500}`, `${before + 2500}`])
})

test('a row that changes while it travels goes in the next run, and no second run starts meanwhile', async () => {
  const query = { user_uid: uidOf('learner5') }
  const number = (roll_no: number) => incharge.service('user-profile').patch(null, { roll_no }, { query })
  await number(50)
  let second: unknown
  both.onLine(async (name) => {
    // Acts at the first takeChanges only. By then the row has been read with roll number 50, and
    // 51 is written while that version is on its way.
    if (name !== 'takeChanges' || second) return
    await number(51)
    second = await sync()
  })
  await sync()
  expect(second).toBe('A synchronisation is running already.')
  // The row must still count as waiting although its older version has arrived. Marking it as sent
  // by its id alone would lose the 51.
  expect(await syncToTheSame()).toEqual({ LocalToWeb: { 'user-profile': 1 }, WebToLocal: {} })
})

test.each([
  ['once is made again, and delays nothing', 1],
  ['twice is made again in the next round', 2],
])('a call that fails %s', async (_, times) => {
  // Empties the queue, so that the counts below are those of the two changes made here.
  await sync()
  await incharge
    .service('user-profile')
    .patch(null, { roll_no: 52 + times }, { query: { user_uid: uidOf('learner6') } })
  await addLogs(school, 1, 'login')
  let calls = 0
  both.onLine(
    (name, serviceName) => name === 'takeChanges' && serviceName === 'user-profile' && ++calls <= times && 500,
  )
  expect(await syncToTheSame()).toEqual({ LocalToWeb: { 'user-profile': 1, 'user-logs': 1 }, WebToLocal: {} })
  // Each failure costs one more call and no more: two calls for one failure, three for two.
  expect(calls).toBe(times + 1)
})

test('a row waits for no clock that was ahead when it changed', async () => {
  await sync()
  await school.database.rows(sql`
    UPDATE user_profile SET roll_no = 52, is_synced = false, "updatedAt" = now() + '1 day'
    WHERE user_uid = ${uidOf('learner6')}`)
  expect(await syncToTheSame()).toEqual({ LocalToWeb: { 'user-profile': 1 }, WebToLocal: {} })
})

test('a new account travels although it changes during the run, and signs nobody in before its role is there', async () => {
  const person = { user_uid: roleUid(green, 'learner'), userName: 'meena@green', password: 'a password' }
  await incharge.service('user-profile').create(person)
  const { service, session } = await school.signIn(person.userName, person.password)
  // The account changes while the roles travel, and the line is cut where the users would be
  // handed over. After such a half-finished run the hosted server must not accept the sign-in.
  both.onLine(async (name, serviceName) => {
    if (serviceName === 'roles') await service('users').patch(session.user.id, { loggedin: true })
    return name === 'takeChanges' && serviceName === 'users'
  })
  expect(await sync()).toContain('cannot be reached')
  await expect(hosted.signIn(person.userName, person.password)).rejects.toMatchObject({ code: 401 })

  both.onLine((_name, serviceName) => serviceName === 'roles' && service('users').patch(session.user.id, {}))
  await syncToTheSame()
  await hosted.signIn(person.userName, person.password)
})

test('a name that two people have taken is told, and holds up nothing else', async () => {
  const people: string[] = []
  await onBoth(async (office) => {
    const person = { user_uid: roleUid(green, 'learner'), userName: 'ravi@green', password: 'a password' }
    // The hosted server's person comes first, so people[1] is the school's, whose name is already
    // taken where it has to go.
    people.push((await office.service('user-profile').create(person)).user_uid)
    // Somebody without a user name, who clashes with nobody and has to get across in the same run.
    await office.service('user-profile').create({ user_uid: person.user_uid })
  })
  // It changes before it would be sent again, and so waits for the next run.
  both.onLine(async (name, serviceName) => {
    const refused = { query: { user_uid: people[1] } }
    if (name === 'takeChanges' && serviceName === 'user-profile') {
      await incharge.service('user-profile').patch(null, { roll_no: 54 }, refused)
    }
  })
  expect(await sync()).toMatch(
    /^Sync did not complete \(users, .*ravi@green was not taken: another record has this name/,
  )
  const { success, error } = await lastLog()
  // The one user that was counted is the person without a name. The role and the profile of the
  // refused person cannot go without the account, so their services are told as failed too.
  expect(error.LocalToWeb).toMatchObject([
    { serviceName: 'users', records: 1 },
    { serviceName: 'user-roles' },
    { serviceName: 'user-profile' },
  ])
  // The entry stands at the end of the way down: the run went through the other direction although
  // the way up had failures.
  expect(success.WebToLocal.at(-1)).toMatchObject({ serviceName: 'removed-files' })

  // Deletes the school's person of that name. The clash would otherwise fail the runs of the tests
  // that follow.
  await incharge.service('getUserData').patch(null, {}, { query: { uid: people.slice(1) } })
  await syncToTheSame()
})

test('two people exchange their user names', async () => {
  // A name can belong to one person only, so the exchange takes a third name for a moment. The
  // other server sees just the result, where each of the two needs a name that the other still
  // holds there.
  const names = [
    ['learner8', 'for now@green'],
    ['learner9', 'learner8@green'],
    ['learner8', 'learner9@green'],
  ] as const
  for (const [learner, username] of names) {
    const query = { queryType: 'resetPasscode', uid: uidOf(learner) }
    const [{ id, passcode }] = await incharge.service('users').patch(null, {}, { query })
    const credentials = { username, password: 'a password' }
    await school.connect().service('users').patch(id, credentials, { query: { passcode } })
  }
  await syncToTheSame()
  expect((await hosted.signIn('learner9@green', 'a password')).session.user.uid).toBe(uidOf('learner8'))
})

test('what is changed for many people at once goes to the other server', async () => {
  const [term, profiles] = [incharge.service('school-term'), incharge.service('user-profile')]
  const pending = async () => (await profiles.find({ query: { status: 'pending', $limit: -1 } })) as UserProfile[]
  // These are functions because each step builds on the one before: pending() must read the
  // profiles as they are after the term has stopped.
  const steps = [
    () => term.patch('stop', {}),
    async () => {
      const query = { user_uid: (await pending()).map(({ user_uid }) => user_uid) }
      await profiles.patch(null, { status: 'complete', roll_no: 0 }, { query })
    },
    () => term.patch('roll-numbers', {}),
    () => term.create({ name: 'Next year', start_date: '', end_date: '2099-04-30', activatesLearners: true }),
    // Her parent's profile names her no longer.
    () => incharge.service('getUserData').patch(null, {}, { query: { uid: [uidOf('learner7')] } }),
  ]
  for (const step of steps) {
    await step()
    // Services without records are left out of the counts, so any number here means that at least
    // one profile has travelled.
    expect(await syncToTheSame()).toMatchObject({ LocalToWeb: { 'user-profile': expect.any(Number) } })
  }
})

/**
 * Asks the hosted server as a school's server would. The key is that of the addressed school
 * unless another is given. A refusal comes back as its status, a number, and anything else as the
 * answer itself.
 */
async function ask(site: string, name: string, question: unknown, key = keyOf(site)) {
  const headers = { Authorization: `Bearer ${key}` }
  const response = await fetch(`${hosted.address}/schools/${site}/${name}`, {
    method: 'POST',
    headers,
    body: JSON.stringify(question),
  })
  return response.ok ? (await response.json()).answer : response.status
}

test("a key opens its own school's rows and nothing else, and makes nobody Admin", async () => {
  const blue = blueHarbour.uuid
  const { begunAt } = await ask(blue, 'beginRun', { form: FORM })
  const list = async (site: string, serviceName: string) =>
    JSON.stringify(await ask(site, 'listChanges', { serviceName, begunAt, most: 1000 }))
  expect(await ask(green, 'listChanges', { serviceName: 'users', begunAt, most: 10 }, keyOf(blue))).toBe(401)
  await addLogs(hosted, 1, 'login')
  // The log just added is by learner1 of the other school and is waiting to travel, so a list that
  // ignored the school would show it.
  for (const name of Object.keys(kinds)) expect(await list(blue, name)).not.toContain(uidOf('learner1'))
  expect(await list(green, 'users')).toBe('[]')

  const picture = { type: 'mediaTask', uri: `data:,${btoa('GIF89a')}` }
  const { id } = await (await hosted.signIn('trainer1@green')).service('uploads').create(picture)
  expect(await ask(blue, 'readPiece', { id, offset: 0 })).toBeNull()
  expect(await ask(blue, 'writePiece', { id: '../../school.json', offset: 0, piece: '' })).toBe(400)
  // Another school's key writes to a picture that exists. Both texts have six bytes, so only the
  // content, read again below, can tell whether the file was replaced.
  await ask(blue, 'writePiece', { id, offset: 0, piece: btoa('GIF87a') })

  // Later than any row on the server, so that a row is not refused merely for being old.
  const updatedAt = '2099-01-01T00:00:00.000Z'
  const take = (site: string, serviceName: string, row: object) =>
    ask(site, 'takeChanges', { serviceName, rows: [{ createdAt: updatedAt, updatedAt, ...row }] })
  const credentials = { password: 'a hash', credentials_at: updatedAt }
  const attacks: [site: string, serviceName: string, row: object][] = [
    [blue, 'users', { uid: uidOf('learner1'), site_uuid: green, ...credentials }],
    [blue, 'users', { uid: 'new', username: 'somebody@green' }],
    [blue, 'user-roles', { user_id: uidOf('learner4'), role_id: roleUid(blue, 'Incharge') }],
    [blue, 'user-logs', { uid: 'new', verb: 'login', actor: uidOf('learner1') }],
    [blue, 'user-logs', { uid: 'new', verb: 'notification', context: { flag: true, text: 'To all schools' } }],
    [blue, 'uploads', { id, size: 6 }],
    [green, 'users', { uid: uidOf('admin'), ...credentials }],
    [green, 'user-roles', { user_id: uidOf('learner1'), role_id: roleUid(green, 'Admin') }],
    [green, 'roles', { uid: roleUid(green, 'Admin'), title: 'Former Admin' }],
    [green, 'roles', { uid: roleUid(green, 'staff'), title: 'Admin' }],
  ]
  // The answer lists the rows that were not taken, one for the one row sent. A status would have
  // no length, so this also shows that the request was well formed and the row itself was refused.
  for (const attack of attacks) expect(await take(...attack), JSON.stringify(attack)).toHaveLength(1)
  expect(await (await fetch(`${hosted.address}/media/userUploadedData/${id}`)).text()).toBe('GIF89a')

  // The answers are not looked at. That both people can still sign in shows that neither removal
  // was carried out.
  await take(blue, 'removals', { uid: `users ${uidOf('learner1')}` })
  await take(green, 'removals', { uid: `users ${uidOf('admin')}` })
  await hosted.signIn('learner1@green')
  const admin = await hosted.signIn('admin@green')

  const siteConfig = async () => (await admin.service('defs').find({ query: { keyid: 'site_config' } })).data[0]
  const { keydata, ...record } = await siteConfig()
  // Products, partner and licence are not the school's to change, while its name is. They are sent
  // in one record, which is taken in part: only schoolName may differ afterwards.
  const claims = {
    products: [],
    partnerInfo: { is_active: true },
    customer: { ...keydata.customer, licenceAlias: 'BLUE' },
  }
  await take(green, 'defs', { ...record, keydata: { ...keydata, ...claims, schoolName: 'Greener Valley' } })
  expect((await siteConfig()).keydata).toEqual({ ...keydata, schoolName: 'Greener Valley' })
})

// Each question has a wrong form or value, from no question at all to a row that is null. It has
// to be answered with 400, not with a failure inside the server.
test.each<[name: string, question: unknown]>([
  ['beginRun', null],
  ['listChanges', { serviceName: 'tasks', begunAt: 'some day', most: 10 }],
  ['takeChanges', { serviceName: 'users', rows: [null] }],
  ['markTravelled', { serviceName: 'users', versions: [{ id: 'a name', xmin: '1' }] }],
  ['writePiece', { id: 'film', offset: 1024, piece: 'AAAA' }],
])('a school that asks %s with %j has asked wrongly', async (name, question) => {
  expect(await ask(green, name, question)).toBe(400)
})

test('a log is named like a file, and is none', async () => {
  const query = { readLog: true, logFile: 'sync-logs/2026/../../school.json' }
  await expect(incharge.service('sync-database').find({ query })).rejects.toMatchObject({ code: 400 })
})
