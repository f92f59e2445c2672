/*
 * Calls the services as an incharge, a trainer and a learner of one school, against one test
 * server that all tests share. Records and changes therefore stay from test to test, and the tests
 * run in the order in which they stand. Many cases send the same record twice or from an outdated
 * form, because answers get lost and pages stay open. The last test goes through all services at
 * once and then looks into the tables themselves.
 */
import { feathers } from '@feathersjs/feathers'
import type { ProductToClass } from '@records/school/def-record'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { column, sql } from '../database/sql'
import { type Table, tables } from '../database/tables'
import { addServices } from './services'

type Session = Awaited<ReturnType<typeof server.signIn>>
let server: Awaited<ReturnType<typeof startTestServer>>
let incharge: Session
let trainer: Session
let learner: Session
beforeAll(async () => {
  server = await startTestServer()
  incharge = await server.signIn('incharge@green')
  trainer = await server.signIn('trainer1@green')
  learner = await server.signIn('learner1@green')
})
afterAll(() => server.close())

const uidOf = ({ session }: Session) => session.user.uid
/**
 * A find answers a page with data and total; with $limit -1 it answers the bare list, and with 0
 * the total alone.
 */
const profileOf = async (user_uid: string) =>
  (await incharge.service('user-profile').find({ query: { user_uid } })).data[0]
const roleUid = async (title: string) => (await incharge.service('roles').find({ query: { title } })).data[0].uid

test('a person comes with account, role and profile, or not at all', async () => {
  const row = {
    user_uid: await roleUid('learner'),
    name: { firstname: 'Isha', middlename: '', lastname: 'Rao' },
    gender: 'FEMALE',
    // A CSV file's 2 January 2010, read in India.
    birthday: '2010-01-02T18:30:00.000Z',
    roll_no: '',
    belongs_to: null,
    userName: 'Isha@green',
    password: 'mango 5',
  }
  // A change lies over the row, so a value of undefined takes a field away.
  const create = (change: object) => incharge.service('user-profile').create({ ...row, ...change })
  expect(await create({})).toMatchObject({
    gender: 'Female',
    birthday: '2010-01-02',
    roll_no: 0,
    belongs_to: '',
    status: null,
  })
  // The name was sent as "Isha@green"; signing in works with a small letter.
  await server.signIn('isha@green', 'mango 5')

  const count = async () => (await incharge.service('users').find({ query: { $limit: 0 } })).total
  const before = await count()
  // Four refusals: a user name that exists, one with another ending than the school's, an unknown
  // gender, and a role that may not be given this way. The count afterwards shows that none of
  // them left an account behind.
  await expect(create({})).rejects.toMatchObject({ code: 409 })
  await expect(create({ userName: 'isha2@blue' })).rejects.toMatchObject({ code: 400 })
  await expect(create({ userName: 'isha2@green', gender: 'x' })).rejects.toMatchObject({ code: 400 })
  await expect(create({ userName: 'isha2@green', user_uid: await roleUid('Incharge') })).rejects.toMatchObject({
    code: 403,
  })
  expect(await count()).toBe(before)

  // The client chooses the uid, and by it the server knows a record that is sent again: the second
  // call meets the same person and still brings in the new gr_no.
  const withoutName = { uid: crypto.randomUUID(), userName: undefined, password: undefined }
  const { user_uid } = await create(withoutName)
  expect(await create({ ...withoutName, gr_no: '7' }), 'sent again').toMatchObject({ user_uid, gr_no: '7' })
  const withName = { uid: crypto.randomUUID(), userName: 'omar@green' }
  // Both calls are under way together, so neither can rely on finding the other's finished record;
  // they must still end in one profile.
  const [first, second] = await Promise.all([create(withName), create(withName)])
  expect(second, 'sent again before the first was done').toMatchObject({ id: first.id })
  // An account without a user name gets a passcode of eight characters instead.
  const { data } = await incharge.service('users').find({ query: { uid: user_uid } })
  expect(data[0]).toMatchObject({ username: null, passcode: expect.stringMatching(/^\w{8}$/) })
})

test('a form that was opened before others saved changes only what its user has changed', async () => {
  const { id } = await profileOf(uidOf(learner))
  const contacts = (email: string[], phone: string[]) => ({ cdetails: { email, phone } })
  // Sets the state from which both forms start, whatever earlier tests have left in this profile.
  await incharge.service('user-profile').patch(id, { address: null, contact_details: contacts(['a@b.in'], ['1', '2']) })
  const before = { address: null, contact_details: contacts(['a@b.in'], ['1', '2']) }
  await incharge.service('user-profile').patch(id, {
    address: { street: 'Lake', city: '' },
    contact_details: contacts(['a@b.in', 'c@d.in'], ['1', '2']),
    before,
  })
  const now = { address: { street: '', city: 'Pune' }, contact_details: contacts(['a@b.in'], ['2', '3']) }
  expect(await learner.service('user-profile').patch(id, { ...now, before })).toMatchObject({
    address: { street: 'Lake', city: 'Pune' },
    contact_details: contacts(['a@b.in', 'c@d.in'], ['2', '3']),
  })
})

test('the own profile takes what is for its person to say', async () => {
  // The whole profile is sent back, as a form would do it, with changes both to what the learner
  // may say and to what the school decides.
  const before = await profileOf(uidOf(learner))
  const row = { uuid: '1', type: 'self', context: '', email_address: 'a@b.in', email_verified: true }
  const sent = {
    ...before,
    belongs_to: 'elsewhere',
    status: 'lc',
    care_of: { name: 'Asha', parents: ['somebody'] },
    avatar: 'picture',
    contact_details: { cdetails: { email: [row], phone: [] } },
  }
  // Name and picture are taken. Class, status and parents stay as they were without an error, and
  // the learner cannot declare an address verified.
  const after = await learner.service('user-profile').patch(before.id, sent)
  expect(after).toMatchObject({
    belongs_to: before.belongs_to,
    status: before.status,
    care_of: { name: 'Asha', parents: before.care_of.parents },
    avatar: 'picture',
    contact_details: { cdetails: { email: [{ email_address: 'a@b.in', email_verified: false }] } },
  })
})

test.each([
  ['rbtn_school_0_v_a', 'done'],
  ['rbtn_school_0_iv_b', 'detain'],
])('after a stopped term, a learner of IV who comes to %s is "%s"', async (belongs_to, status) => {
  const { id } = await profileOf(uidOf(learner))
  // Puts the learner back to the same start for each case, so the second does not depend on where
  // the first has led. From IV A, going to V A means "done" and going to IV B means "detain".
  await incharge.service('user-profile').patch(id, { status: 'pending', belongs_to: 'rbtn_school_0_iv_a' })
  expect(await incharge.service('user-profile').patch(id, { belongs_to })).toMatchObject({ status })
})

test('people are found by role and by whether they may sign in, as by the lists of uids that older pages send', async () => {
  const people = incharge.service('user-profile')
  const links = await incharge.service('user-roles').find({ query: { role_id: await roleUid('learner'), $limit: -1 } })
  const uid = links.map(({ user_id }: { user_id: string }) => user_id)
  // One learner is barred from signing in, so that the lists for true and false differ; the last
  // line of the test undoes it for the tests that follow.
  const [{ id }] = await incharge.service('users').find({ query: { uid: uid.at(-1), $limit: -1 } })
  await incharge.service('users').patch(id, { status: false })

  // With undefined the condition is left out. In each case the short query must find the same
  // people in the same order as the long list of uids.
  for (const active of [true, false, undefined]) {
    const accounts = await incharge.service('users').find({ query: { uid, status: active, $limit: -1 } })
    const user_uid = accounts.map((account: { uid: string }) => account.uid)
    const found = await people.find({ query: { role: 'Learner', active, $sort: { name: 1 }, $limit: -1 } })
    expect(found).toEqual(await people.find({ query: { user_uid, $sort: { name: 1 }, $limit: -1 } }))
  }
  expect(await people.find({ query: { role: 'learner', active: false, $limit: 0 } })).toEqual({ total: 1 })
  // The first test alone has added three more learners, but a learner who asks is told of one.
  expect(await learner.service('user-profile').find({ query: { role: 'learner', $limit: 0 } })).toEqual({ total: 1 })
  await incharge.service('users').patch(id, { status: true })
})

test('a learner works on an assignment, the teacher evaluates it and gives it again', async () => {
  const task = await trainer.service('tasks').create({
    title: 'Animals',
    tags: { tags: [] },
    data1: { exersices: ['cat', 'dog'] },
    created_by: 'somebody',
    estimated_time: 60,
    tasktype: 'assets',
    product_uid: 'p',
  })
  // The sender's "somebody" is not believed: the author is whoever is signed in.
  expect(task).toMatchObject({ created_by: uidOf(trainer), isDeleted: false, is_synced: false })

  const sent = {
    title: 'Animals',
    tasks: { tasks: [task.uid] },
    learners: { learners: [uidOf(learner)] },
    commences: '2026-01-01T00:00:00Z',
    expiries: '2099-01-01T00:00:00Z',
    estimated_time: 60,
    isexam: false,
    defaults: '',
  }
  const assignments = trainer.service('assignment')
  // Each fault is laid over a body that is accepted as it stands right after the loop, so the
  // refusal comes from the fault.
  for (const fault of [
    { learners: { learners: [] } },
    { tasks: { tasks: ['unknown'] } },
    { expiries: sent.commences },
    { estimated_time: 3601 },
    { isexam: true, estimated_time: 30 },
  ]) {
    await expect(assignments.create({ ...sent, ...fault })).rejects.toMatchObject({ code: 400 })
  }
  const assignment = await assignments.create(sent)
  // The patch names only the incharge, yet the learner stays: a patch adds learners and does not
  // take them away.
  const widened = await assignments.patch(assignment.id, { ...assignment, learners: { learners: [uidOf(incharge)] } })
  expect(widened.learners).toEqual({ learners: [uidOf(learner), uidOf(incharge)] })

  const query = { uid: assignment.uid }
  expect((await learner.service('assignment').find({ query })).total).toBe(1)
  const outcome = {
    isEvaluated: 'pending',
    genericScore: 0,
    duration: 9,
    assetType: { group: 'practice', value: 'REC' },
  }
  const context = { taskID: task.uid, assetId: 'cat' }
  const attempt = { verb: 'attemptAssignment', target: assignment.uid, context, outcome }
  const { id } = await learner.service('user-logs').create(attempt)

  const evaluated = { ...outcome, genericScore: 1, isEvaluated: 'complete' }
  const other = await server.signIn('trainer2@green')
  // Which code it is does not matter here, only that a trainer who did not give the assignment
  // cannot evaluate it.
  await expect(other.service('user-logs').patch(id, { outcome: evaluated })).rejects.toMatchObject({
    code: expect.any(Number),
  })
  expect(await trainer.service('user-logs').patch(id, { outcome: evaluated })).toMatchObject({ outcome: evaluated })

  // From here on there is an attempt, so neither the exercises of the task nor the kind of the
  // assignment may change under it.
  const change = trainer.service('tasks').patch(task.id, { data1: { exersices: ['cat'] } })
  await expect(change).rejects.toMatchObject({ code: 409 })
  await expect(assignments.patch(assignment.id, { isexam: true })).rejects.toMatchObject({ code: 409 })
  // Giving it again means removing the learner's attempts. The null id makes the query choose the
  // records, and the answer is the list of those removed.
  const again = { actor: uidOf(learner), target: assignment.uid, verb: 'attemptAssignment' }
  expect(await trainer.service('user-logs').remove(null, { query: again })).toHaveLength(1)
})

test('a new task or assignment that is saved again is there once, as sent last; a deleted one does not come back', async () => {
  const task = {
    uid: crypto.randomUUID(),
    title: 'Cats',
    tasktype: 'assets',
    data1: { exersices: ['cat'] },
    estimated_time: 60,
  }
  const homework = {
    uid: crypto.randomUUID(),
    title: 'Cats',
    tasks: { tasks: [task.uid] },
    learners: { learners: [uidOf(learner), uidOf(incharge)] },
    commences: '2026-01-01T00:00:00.000Z',
    expiries: '2099-01-01T00:00:00.000Z',
    estimated_time: 60,
    isexam: false,
  }

  // Sends a record twice at once, then once more with a change, and expects one id throughout and
  // the last content. The same uid from another person is a conflict.
  async function saveThreeTimes(name: string, record: object, later: object) {
    const create = (body: object) => trainer.service(name).create(body)
    const [first, second] = await Promise.all([create(record), create(record)])
    expect(second).toMatchObject({ ...record, id: first.id })
    expect(await create({ ...record, ...later })).toMatchObject({ ...record, ...later, id: first.id })
    await expect(incharge.service(name).create(record)).rejects.toMatchObject({ code: 409 })
  }
  // The task has to come first, since the assignment refers to it by uid.
  await saveThreeTimes('tasks', task, { data1: { exersices: ['dog'] } })
  // Nobody has begun yet, so sending it again may shorten the list to one learner; the same
  // attempt fails further down, after the learner has begun.
  await saveThreeTimes('assignment', homework, { learners: { learners: [uidOf(learner)] } })

  const outcome = { isEvaluated: 'auto', duration: 9, assetType: { group: 'practice', value: 'MC' } }
  const context = { taskID: task.uid, assetId: 'dog' }
  await learner
    .service('user-logs')
    .create({ verb: 'attemptAssignment', target: homework.uid, context, outcome, session_uid: 'sitting' })
  const withoutLearner = { ...homework, learners: { learners: [uidOf(incharge)] } }
  const { learners } = await trainer.service('assignment').create(withoutLearner)
  // Sorted on both sides, because only the members matter and not their order.
  expect(learners.learners.sort(), 'whoever has begun goes on').toEqual(homework.learners.learners.sort())

  for (const [name, record] of Object.entries({ tasks: task, assignment: homework })) {
    const service = trainer.service(name)
    const { id } = (await service.find({ query: { uid: record.uid } })).data[0]
    // Pressing delete twice is no error. After that a change, a return to isDeleted false and a
    // new create with the same uid are all refused with the same message.
    for (const _press of [1, 2]) await service.patch(id, { isDeleted: true })
    const deleted = { code: 409, message: 'It has been deleted meanwhile' }
    await expect(service.patch(id, { title: 'Lions' })).rejects.toMatchObject(deleted)
    await expect(service.patch(id, { ...record, isDeleted: false })).rejects.toMatchObject(deleted)
    await expect(service.create(record)).rejects.toMatchObject(deleted)
  }
})

test('definitions keep what nobody may change, and open products to new classes', async () => {
  const defs = incharge.service('defs')
  const find = async (keyid: string) => (await defs.find({ query: { keyid } })).data[0]
  const config = await find('site_config')
  // The school may rename itself, but its licence alias stays: "BLUE" is sent and "GREEN" remains.
  const renamed = {
    ...config.keydata,
    schoolName: 'Green',
    customer: { ...config.keydata.customer, licenceAlias: 'BLUE' },
  }
  expect((await defs.patch(config.id, { ...config, keydata: renamed })).keydata).toMatchObject({
    schoolName: 'Green',
    customer: { licenceAlias: 'GREEN' },
  })

  const entry = { productId: 'p', productName: 'English', assignedTo: 'all', assignedClass: [] }
  await defs.patch((await find('product_to_class')).id, { keydata: [entry] })
  await expect(defs.create({ keyid: 'product_to_class', keydata: [] })).rejects.toMatchObject({ code: 409 })
  await expect(defs.create({ keyid: 'other', keydata: [] })).rejects.toMatchObject({ code: 400 })
  // What was read is kept aside and sent along with a change, so the server can tell whether
  // somebody else has saved in between.
  const { id, keydata: read } = await find('class_hierarchy')
  const [school] = read.children
  const added = { id: `${school.id}_x`, value: 'X', isClass: true, children: [], child_enum: '' }
  const keydata = { children: [{ ...school, children: [...school.children, added] }] }
  const classes = async () => (await find('product_to_class')).keydata[0].assignedClass
  expect(await classes()).toContain('rbtn_school_0_iv_a')
  // The same change is sent twice, as when the first answer is lost. The second time the stored
  // record no longer equals "read" but already equals what is wanted, and that passes.
  for (const _answer of ['lost', 'arrives']) await defs.patch(id, { keydata, read })
  // Nobody has touched the product record: a product for all gets the new class from the change of
  // the hierarchy.
  expect(await classes()).toContain(added.id)
  // Only "p" was saved, and the two other products are there nevertheless.
  const given = (await find('product_to_class')).keydata.map(({ productId }: ProductToClass) => productId)
  expect(given, 'also what the record did not know').toEqual(['p', 'first-steps-in-english', 'listen-and-speak'])

  // Here "read" lacks the added class, which the stored hierarchy has, and the wanted state is not
  // the stored one either: a conflict.
  await expect(defs.patch(id, { keydata: read, read })).rejects.toMatchObject({
    code: 409,
    message: /changed meanwhile/,
  })
  // As older pages do.
  await defs.patch(id, { keydata: read, is_synced: false })
  // Without "read" nothing is compared: the old hierarchy replaces the new one, and the added
  // class leaves the products too.
  expect(await classes()).not.toContain(added.id)
})

test('built-in roles keep their titles, and no second one looks like them', async () => {
  const roles = incharge.service('roles')
  const [role] = (await roles.find({ query: { title: 'parent' } })).data
  await expect(roles.patch(role.id, { title: 'Teacher' })).rejects.toMatchObject({ code: 403 })
  // "Parent" differs from the built-in "parent" by its capital alone and counts as the same title.
  await expect(roles.create({ title: 'Parent', permissions: role.permissions })).rejects.toMatchObject({ code: 409 })
  expect(await roles.patch(role.id, role)).toMatchObject({ created_by: uidOf(incharge) })
  // Creating with the uid of a built-in role must not become a way around the refused change of
  // its title.
  await expect(roles.create({ ...role, title: 'Teacher' })).rejects.toMatchObject({ code: 403 })

  const helper = { uid: crypto.randomUUID(), title: 'Helper', permissions: { permissions: [] } }
  const { id } = await roles.create(helper)
  expect(await roles.create(helper), 'sent again').toMatchObject({ ...helper, id })
})

test('a trainer sees who is online and whose hand is up, a learner only the trainers', async () => {
  const online = trainer.service('who-is-online')
  const person = { uid: uidOf(learner), activity_status: 'active', belongs_to: expect.any(String) }
  expect(await online.find()).toContainEqual(expect.objectContaining(person))
  // Raises the learner's hand; the list behind get(1) then holds this one person.
  await learner.service('who-is-online').patch(1, {}, { query: { uid: uidOf(learner), status: 'true' } })
  expect(await online.get(1)).toMatchObject([{ uid: uidOf(learner) }])
  // Searched as text, so a uid is found wherever in the answer it may stand.
  const told = JSON.stringify(await learner.service('who-is-online').find())
  expect([trainer, incharge].map((other) => told.includes(uidOf(other)))).toEqual([true, false])
  // Ends the learner's connection for good: tests that call services as this learner have to stand
  // before this one. The server hears of it a little later, hence the polling.
  learner.close()
  await expect.poll(async () => JSON.stringify(await online.find())).not.toContain(uidOf(learner))
})

test("no client writes a table's own columns, whatever the service", async () => {
  const { database } = server
  // This app has no transport and serves no one; it is set up only to learn the names of all
  // services, so a new service is tested without being listed here.
  const app = feathers()
  addServices(app, server)
  // One value for each column type, chosen so that it can be recognised in a table later.
  const values = { text: 'sent by hand', integer: 987_654, boolean: true, jsonb: { 'sent by hand': 1 } }
  const sentByHand = ({ secret }: Table) =>
    Object.fromEntries(Object.entries(secret).map(([name, type]) => [name, values[type as keyof typeof values]]))
  // As JSON texts, equal sets of columns fall together in the Set, which objects would not do.
  const ownColumns = new Set(Object.values(tables).map((table) => JSON.stringify(sentByHand(table))))
  const task = { tasktype: 'assets', data1: { exersices: ['cat'] }, estimated_time: 60 }
  const { uid } = await incharge.service('tasks').create({ ...task, title: 'Cats' })
  const homework = {
    tasks: { tasks: [uid] },
    learners: { learners: [uidOf(learner)] },
    isexam: false,
    estimated_time: 60,
  }
  // What a create needs at least in services that would otherwise refuse the body for another
  // reason than the columns under test.
  const bodies: Record<string, object> = {
    tasks: task,
    assignment: { ...homework, commences: '2026-01-01T00:00:00Z', expiries: '2099-01-01T00:00:00Z' },
    'user-profile': { user_uid: await roleUid('learner') },
    'user-logs': { verb: 'task' },
  }

  const taken: string[] = []
  for (const name of Object.keys(app.services)) {
    const service = incharge.service(name)
    // An existing record, if the service lets the incharge find one, makes patch and create
    // plausible; a page and a bare list are both unpacked, and a refused find counts as empty.
    const [known] = await service.find({ query: { $limit: -1 } }).then(
      (found) => [found?.data ?? found].flat(),
      () => [],
    )
    for (const columns of ownColumns) {
      const own = JSON.parse(columns)
      // The tables' own columns come last, so nothing before them can overwrite them.
      const body = { ...known, title: `New ${name} ${columns}`, uid: crypto.randomUUID(), ...bodies[name], ...own }
      const writes = [service.patch(known?.id ?? null, { ...known, ...own }), service.create(body)]
      // A refusal is as good as a write that leaves the columns out, so neither is an error here.
      for (const { status } of await Promise.allSettled(writes)) if (status === 'fulfilled') taken.push(name)
    }
  }
  // If every write were refused, the search below would find nothing and prove nothing; at least
  // these services must have accepted some.
  expect(taken).toEqual(expect.arrayContaining(['assignment', 'defs', 'roles', 'tasks', 'user-profile', 'users']))
  for (const { name, secret } of Object.values(tables)) {
    for (const each of Object.keys(secret)) {
      // As text, one condition fits columns of different types: words and jsonb are found by the
      // phrase, an integer by its exact digits.
      const found = await database.rows(sql`
        SELECT FROM ${column(name)} WHERE ${column(each)}::text LIKE ANY(ARRAY['%sent by hand%', '987654'])`)
      expect(found, `${name}.${each}`).toEqual([])
    }
  }
})
