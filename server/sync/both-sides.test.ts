/*
 * Starts a school's server and a hosted one, lets people work on both between two runs of the
 * sync, and checks that both end with the same, right records. A story says what both servers have
 * at first, what happens on each side, and what must then be true. The test at the table's end
 * plays it with the school first and with the home first, and once more with one kind of record
 * held back if the story names one. All stories share the two servers and nothing is cleaned up
 * between them, so they make assignments and divisions of their own. A last test puts an old
 * backup back into the school's database.
 */
import type { UserProfile } from '@records/people/user-profile'
import { classLabels } from '@records/school/class-hierarchy'
import type { ClassNode } from '@records/school/def-record'
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import type { AttemptOutcome, BookOutcome } from '@records/work/user-log'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type TestClient, wav } from '../../tests/server/test-server'
import { green, startTwoServers, type TestServer, type TwoServers, uidOf } from '../../tests/server/two-servers'
import { insertRecord } from '../database/records'
import { column, join, sql } from '../database/sql'
import { tables } from '../database/tables'
import { blueHarbour } from '../demo/blue-harbour'
import { divisionId } from '../demo/demo-school'
import { roleUid } from '../school/first-roles'
import { kinds, type ServiceName } from './kinds'
import { rememberRuns } from './runs'

let both: TwoServers
// `void` makes the hook resolve to nothing: Vitest would take a returned function for a cleanup.
beforeAll(async () => void (both = await startTwoServers()))
afterAll(() => both.close())

/** What two people do between two runs, and what is then true on both servers. */
interface Story<Given> {
  /** Both servers have it. */
  given(learner: string, other: string): Promise<Given>
  atSchool(given: Given, server: TestServer): Promise<unknown>
  atHome(given: Given, server: TestServer): Promise<unknown>
  /** These do not get through at first: the other server would judge the rest wrongly without them. */
  late?: ServiceName
  /**
   * Called for the school's server and then for the hosted one with the same `given`, so one
   * expectation has to hold on both. `first` tells which side acted first, for stories in which
   * that decides the outcome.
   */
  after(given: Given, server: TestServer, first: 'school' | 'home'): Promise<unknown>
}
type Time = [first: 'school' | 'home', learner: string, other: string, refused?: ServiceName]
/**
 * The type parameter checks that the parts of one story agree on what `given` answers. The cast
 * then drops it, because stories with different types have to fit into one table. The pair is what
 * `test.each` spreads: the title for `%s`, and the story.
 */
const story = <Given>(what: string, told: Story<Given>) => [what, told as Story<unknown>] as const

const signIn = (server: TestServer, account: string) => server.signIn(`${account}@green`)
const find = async ({ service }: TestClient, name: string, query: object) => (await service(name).find({ query })).data

/**
 * `dog` is both an exercise and one that is evaluated, `cat` is only an exercise. Stories choose
 * between them for that reason.
 */
const exercises: Partial<Task> = { tasktype: 'assets', data1: { exersices: ['cat', 'dog'], evaluationExe: ['dog'] } }
const media = [{ uid: 'film', instruction: '', mediaType: 'video', mediaurl: '/userUploadedData/film' } as const]
const film: Partial<Task> = { tasktype: 'media', data1: { media } }

/**
 * `both` does not exist yet when this module is loaded; as a default it is read only when the
 * function is called. The assignment runs from 2020 to 2099, so that it is open whenever the tests
 * run, and `changes` come last to override this.
 */
async function giveTask(learners: string[], changes: Partial<Assignment> = {}, what = exercises, server = both.school) {
  const { service } = await signIn(server, 'trainer1')
  const task = await service('tasks').create({ title: 'Animals', estimated_time: 60, ...what })
  const assignment: Assignment = await service('assignment').create({
    title: 'Animals',
    tasks: { tasks: [task.uid] },
    learners: { learners: learners.map((name) => uidOf(name)) },
    commences: '2020-01-01T00:00:00Z',
    expiries: '2099-01-01T00:00:00Z',
    estimated_time: 60,
    isexam: false,
    ...changes,
  })
  return { uid: assignment.uid, task: String(task.uid), learners }
}

const assignmentAt = async (server: TestServer, uid: string): Promise<Assignment> =>
  (await find(await signIn(server, 'trainer1'), 'assignment', { uid }))[0]

/**
 * Sends the whole assignment back with the changes in it, as read on this server. So each side
 * also sends old values of fields that only the other side has changed, and the sync has to tell
 * these from real changes.
 */
async function changeAssignment(server: TestServer, uid: string, changes: Partial<Assignment>) {
  const { service } = await signIn(server, 'trainer1')
  const { id, ...assignment } = await assignmentAt(server, uid)
  await service('assignment').patch(id, { ...assignment, ...changes })
}

/**
 * Logs one answered exercise. Logs with the same `session_uid` belong to one sitting, so a story
 * that needs two sittings has to pass two names.
 */
async function attempt(
  server: TestServer,
  learner: string,
  target: string,
  context: object,
  outcome: Partial<AttemptOutcome> = {},
  session_uid = 'sitting',
) {
  const { service } = await signIn(server, learner)
  const played = { isEvaluated: 'auto', duration: 9, assetType: { group: 'practice', value: 'MC' }, ...outcome }
  await service('user-logs').create({ verb: 'attemptAssignment', target, context, outcome: played, session_uid })
}

const reading: Partial<AttemptOutcome> = {
  isEvaluated: 'pending',
  assetType: { group: 'practice', value: 'BOOK' },
  userAnswer: [{ ans: [], duration: 9 }],
}

/**
 * Asks the database itself, not a service. Several logs of one sitting count once, and the rows
 * come in no set order, so a test that expects two sittings sorts them.
 */
const sittings = async ({ database }: TestServer, target: string) =>
  (await database.rows(sql`SELECT DISTINCT session_uid FROM user_logs WHERE target = ${target}`)).map(
    ({ session_uid }) => session_uid,
  )

interface Sitting {
  learner: string
  uid: string
  task: string
}
/**
 * The same `session_uid` as the sitting that the story began in `given`, but the other exercise: a
 * sitting that goes on, not a new one.
 */
const goOnSitting = ({ learner, uid, task }: Sitting, server: TestServer) =>
  attempt(server, learner, uid, { taskID: task, assetId: 'dog' }, {}, 'reset')

/**
 * The trainer removes what the learner has done in this exam, and the learner then sits it under
 * another `session_uid`. The removal has to come first, or it would take the new sitting away too.
 */
async function sitAnew({ learner, uid, task }: Sitting, server: TestServer) {
  const { service } = await signIn(server, 'trainer1')
  const query = { verb: 'attemptAssignment', actor: uidOf(learner), target: uid }
  await service('user-logs').remove(null, { query })
  await attempt(server, learner, uid, { taskID: task, assetId: 'cat' }, {}, 'anew')
}

/** Begun if there is none, as the book does. */
async function readingLog({ service }: TestClient, target: string): Promise<{ id: number; outcome: BookOutcome }> {
  const context = { assetId: 'dog' }
  const [log] = (await service('user-logs').find({ query: { verb: 'readBook', target } })).data
  // Three pages without a visit or a recording. The function makes an object for each page, so
  // they share nothing.
  const pagesRecord = [1, 2, 3].map(() => ({ visitedOn: [], recordedAudio: null }))
  return log ?? service('user-logs').create({ verb: 'readBook', target, context, outcome: { pagesRecord } })
}

async function record(server: TestServer, learner: string, assignment: string, page: number): Promise<string> {
  const own = await signIn(server, learner)
  const uri = `data:audio/wav;base64,${wav().toString('base64')}`
  const { id: recordedAudio } = await own.service('uploads').create({ type: 'recording', uri })
  const { id, outcome } = await readingLog(own, assignment)
  // Pages count from 1 and places from 0: page 2 replaces the entry at place 1. The other entries
  // go back as this server had them, so the record from one side knows nothing of a page that was
  // recorded on the other.
  const pagesRecord = outcome.pagesRecord.map((each, place) =>
    place === page - 1 ? { visitedOn: [], recordedAudio } : each,
  )
  await own.service('user-logs').patch(id, { outcome: { pagesRecord } })
  return recordedAudio
}

/** As the own profile does: what is not answered anew goes back as it was read. */
async function saveAnswers(server: TestServer, learner: string, answers: Record<string, string>) {
  const { service, session } = await signIn(server, learner)
  const { id, password_recovery: found } = session.user
  // A question that is missing from `answers` keeps the answer that was read. The list as it was
  // read goes along in `before`, next to the new one.
  const password_recovery = found?.map((one) => ({ ...one, answer: answers[one.question] ?? one.answer }))
  await service('users').patch(id, { password_recovery, before: { password_recovery: found } })
}

const definition = async (server: TestServer, keyid: string) =>
  (await find(await signIn(server, 'incharge'), 'defs', { keyid }))[0]

/** Standard V has these divisions from now on. */
async function changeV(server: TestServer, change: (divisions: ClassNode[]) => ClassNode[]) {
  const { id, keydata } = await definition(server, 'class_hierarchy')
  // Standard V is found by its place in the demo school's tree: the second node below the first.
  // The whole tree is patched afterwards, so each side sends a complete tree that lacks the other
  // side's change.
  const standard: ClassNode = keydata.children[0].children[1]
  standard.children = change(standard.children)
  await (await signIn(server, 'incharge')).service('defs').patch(id, { keydata })
}
/**
 * The id comes from the name, so the same name gives the same division on both servers. Stories
 * put the learner's name into it to get a new division each time they are played.
 */
const division = (name: string) => ({
  id: divisionId('V', name),
  value: name,
  isClass: true,
  child_enum: '',
  children: [],
})
const addDivision = (server: TestServer, name: string) => changeV(server, (divisions) => [...divisions, division(name)])

async function moveTo(server: TestServer, learner: string, name: string) {
  const { service } = await signIn(server, 'incharge')
  const query = { user_uid: uidOf(learner) }
  await service('user-profile').patch(null, { belongs_to: divisionId('V', name) }, { query })
}

const fillDivision = ({ service }: TestClient, name: string, totalStudent: number) =>
  service('default-school-setup-student').create([
    { studentId: name, totalStudent, classId: divisionId('V', name), siteUid: green },
  ])

interface Divisions {
  learner: string
  other: string
  wanted: string
  empty: string
}
const comeIntoOne = ({ learner, wanted }: Divisions, server: TestServer) => moveTo(server, learner, wanted)
/**
 * `other` has to leave first: then nobody of this school is in `empty` any more, and its removal
 * can stand. `wanted` is empty on this server too, while on the other one `learner` is moving into
 * it.
 */
async function removeBoth({ other, wanted, empty }: Divisions, server: TestServer) {
  await moveTo(server, other, 'B')
  await changeV(server, (divisions) => divisions.filter(({ value }) => value !== wanted && value !== empty))
}

// The table is built before `beforeAll` has run. Stories may therefore use `both` inside their
// functions only.
test.each([
  story('a division is added on each side: what is open to all classes is open to both', {
    given: async (learner) => learner,
    atSchool: (learner, server) => addDivision(server, `${learner} at school`),
    atHome: (learner, server) => addDivision(server, `${learner} at home`),
    async after(learner, server) {
      const [{ assignedClass }] = (await definition(server, 'product_to_class')).keydata
      // Only asks that the two new divisions are among the classes, because those of earlier plays
      // are still there.
      expect(assignedClass).toEqual(
        expect.arrayContaining([`at school`, `at home`].map((where) => divisionId('V', `${learner} ${where}`))),
      )
    },
  }),
  ...(['school', 'hosted'] as const).map((remover) =>
    story(`two empty divisions are removed on one server (${remover}), and a learner comes into one on the other`, {
      // Both servers start with `other` in `empty`, so that one of them can clear it. The names
      // hold the remover and the learner, which keeps the four plays of this story apart.
      async given(learner, other) {
        const [wanted, empty] = [`${remover} ${learner} wanted`, `${remover} ${learner} empty`]
        for (const name of [wanted, empty]) await addDivision(both.school, name)
        await moveTo(both.school, other, empty)
        // Classes of other schools have the same ids.
        await both.hosted.database.rows(sql`
          UPDATE user_profile SET belongs_to = ${divisionId('V', empty)} WHERE site_uuid = ${blueHarbour.uuid}`)
        return { learner, other, wanted, empty }
      },
      atSchool: (given, server) => (remover === 'school' ? removeBoth : comeIntoOne)(given, server),
      atHome: (given, server) => (remover === 'hosted' ? removeBoth : comeIntoOne)(given, server),
      async after({ wanted, empty }, server) {
        const { keydata } = await definition(server, 'class_hierarchy')
        const names = classLabels(keydata.children[0].children).map(({ label }) => label)
        // `wanted` comes back, because `followDefinitions` finds `learner` in it. `empty` stays
        // removed, although a profile of another school has the same class id: the search for
        // classes in use is limited to one `site_uuid`.
        expect([names.includes(`V-${wanted}`), names.includes(`V-${empty}`)]).toEqual([true, false])
      },
    }),
  ),
  story('School Setup is repeated at school, while one of the learners that it had made signs up at home', {
    async given(learner) {
      const incharge = await signIn(both.school, 'incharge')
      await addDivision(both.school, learner)
      await fillDivision(incharge, learner, 2)
      const made = await find(incharge, 'user-profile', { name: { firstname: learner } })
      return { learner, uids: made.map(({ user_uid }: UserProfile) => user_uid) }
    },
    async atSchool({ learner }, server) {
      // The old division goes and a new one comes in the same patch. The setup that follows asks
      // for no learners, so none of those it made before is wanted any longer.
      await changeV(server, (divisions) => [
        ...divisions.filter(({ value }) => value !== learner),
        division(`${learner} anew`),
      ])
      await fillDivision(await signIn(server, 'incharge'), `${learner} anew`, 0)
    },
    async atHome({ uids }, server) {
      const { service } = await signIn(server, 'incharge')
      const [{ id, passcode }] = (await service('users').find({ query: { uid: uids[1] } })).data
      const credentials = { username: `${passcode}@green`, password: 'mango 5' }
      // Done over a new connection without signing in: the passcode in the query is what admits
      // the learner.
      await server.connect().service('users').patch(id, credentials, { query: { passcode } })
    },
    async after({ uids }, server) {
      const query = { uid: uids, $select: ['uid'] }
      // The first learner never signed up and is gone on both servers. The second has a password
      // by now, and must outlive the repeated setup.
      expect(await find(await signIn(server, 'incharge'), 'users', query)).toEqual([{ uid: uids[1] }])
      const { data } = await (
        await signIn(server, 'incharge')
      )
        .service('user-profile')
        .find({ query: { user_uid: uids } })
      expect(data).toHaveLength(1)
    },
  }),
  story('a learner is promoted, and saves her own profile at home with a new address', {
    given: async (learner) => ({ learner, query: { user_uid: uidOf(learner) } }),
    async atSchool({ query }, server) {
      const { service } = await signIn(server, 'incharge')
      await service('user-profile').patch(null, { belongs_to: divisionId('V', 'B'), roll_no: 31 }, { query })
    },
    async atHome({ learner, query }, server) {
      const own = await signIn(server, learner)
      const [profile] = await find(own, 'user-profile', query)
      // The profile goes back whole, with the old class in it. That must not undo the promotion at
      // school, as only the address is new.
      await own.service('user-profile').patch(null, { ...profile, address: { city: 'Pune' } }, { query })
    },
    async after({ query }, server) {
      const profile = { belongs_to: divisionId('V', 'B'), roll_no: 31, address: { city: 'Pune' } }
      expect(await find(await signIn(server, 'incharge'), 'user-profile', query)).toMatchObject([profile])
    },
  }),
  story('a learner without any contact gets a phone number at school, and types an e-mail address at home', {
    async given(learner) {
      const query = { user_uid: uidOf(learner) }
      const { service } = await signIn(both.school, 'incharge')
      // With no contact at all, there is no earlier list on either server against which the two
      // new ones could be compared.
      await service('user-profile').patch(null, { contact_details: null }, { query })
      return { learner, query }
    },
    async atSchool({ query }, server) {
      const { service } = await signIn(server, 'incharge')
      const contact_details = { cdetails: { email: [], phone: ['9876543210'] } }
      await service('user-profile').patch(null, { contact_details }, { query })
    },
    async atHome({ learner, query }, server) {
      const { service } = await signIn(server, learner)
      const contact_details = { cdetails: { email: ['a@home.example'], phone: [] } }
      await service('user-profile').patch(null, { contact_details }, { query })
    },
    async after({ query }, server) {
      const [{ contact_details }] = await find(await signIn(server, 'incharge'), 'user-profile', query)
      expect(contact_details.cdetails).toEqual({ email: ['a@home.example'], phone: ['9876543210'] })
    },
  }),
  story('a learner answers a security question at school, and saves her own profile at home without typing anything', {
    given: async (learner) => learner,
    atSchool: (learner, server) => saveAnswers(server, learner, { 'Birth year': '2015', 'Favourite pet': 'Sheru' }),
    // The birth year is answered alike on both sides. The pet goes back from home as it was read
    // there, and must not replace the answer given at school.
    atHome: (learner, server) => saveAnswers(server, learner, { 'Birth year': '2015' }),
    async after(learner, server) {
      const accounts = server.connect().service('users')
      const [{ id }] = (await accounts.find({ query: { username: `${learner}@green` } })).data
      const check = (question: string, answer: string) =>
        accounts.find({ query: { queryType: 'checkAnswer', id, question, answer } })
      expect(await check('Birth year', '2015')).toEqual({ total: 1 })
      expect(await check('Favourite pet', 'Sheru')).toEqual({ total: 1 })
    },
  }),
  story('an assignment is given to one more learner on each side, and renamed', {
    given: async (learner, other) => ({ ...(await giveTask(['learner9'])), learner, other }),
    // Each side names only its own new learner. The result still has to hold three: learner9 from
    // the start, and one from each side. The school also sends the old title back, which must not
    // win over the new one.
    atSchool: ({ uid, learner }, server) => changeAssignment(server, uid, { learners: { learners: [uidOf(learner)] } }),
    atHome: ({ uid, other }, server) =>
      changeAssignment(server, uid, { title: 'Pets', learners: { learners: [uidOf(other)] } }),
    async after({ uid, learner, other }, server) {
      const { title, learners } = await assignmentAt(server, uid)
      const given = ['learner9', learner, other].map((name) => uidOf(name))
      expect([title, new Set(learners.learners)]).toEqual(['Pets', new Set(given)])
    },
  }),
  story('page 2 of a book is recorded at school, page 3 at home', {
    given: async (learner) => ({ learner, ...(await giveTask([learner])) }),
    atSchool: ({ learner, uid }, server) => record(server, learner, uid, 2),
    atHome: ({ learner, uid }, server) => record(server, learner, uid, 3),
    async after({ learner, uid }, server) {
      const { outcome } = await readingLog(await signIn(server, learner), uid)
      // Page 2 came from one server and page 3 from the other, so keeping either record whole
      // would lose a recording.
      expect(outcome.pagesRecord.map(({ recordedAudio }) => Boolean(recordedAudio))).toEqual([false, true, true])
    },
  }),
  story('a book is handed in at school, and one of its pages is recorded again at home', {
    async given(learner) {
      const { uid, task } = await giveTask([learner])
      return { learner, uid, task, page: await record(both.school, learner, uid, 2) }
    },
    atSchool: ({ learner, uid, task, page }, server) =>
      attempt(
        server,
        learner,
        uid,
        { taskID: task, assetId: 'dog' },
        { isEvaluated: 'pending', userAnswer: [{ ans: [page], duration: 9 }] },
      ),
    async atHome({ learner, uid, page }, server) {
      await record(server, learner, uid, 2)
      const { service } = await signIn(server, learner)
      // Removes the first recording, which the learner's own log no longer uses. The work handed
      // in at school still points to it, but this server has not heard of that yet.
      await service('remove-uploaded-file').remove(null, { query: { files: [page] } })
    },
    async after({ learner, uid, page }, server) {
      const { outcome } = await readingLog(await signIn(server, learner), uid)
      // Both files have to be there on both servers: the old one for the teacher who hears the
      // work that was handed in, the new one for the book.
      for (const file of [page, outcome.pagesRecord[1]?.recordedAudio]) {
        expect((await fetch(`${server.address}/media/userUploadedData/${file}`)).status).toBe(200)
      }
      expect(outcome.pagesRecord[1]?.recordedAudio).not.toBe(page)
    },
  }),
  story('a book is read on both servers: the later reading waits for the teacher', {
    given: async (learner) => ({ learner, ...(await giveTask([learner])) }),
    atSchool: ({ learner, uid, task }, server) =>
      attempt(server, learner, uid, { taskID: task, assetId: 'dog' }, reading, 'school'),
    atHome: ({ learner, uid, task }, server) =>
      attempt(server, learner, uid, { taskID: task, assetId: 'dog' }, reading, 'home'),
    async after({ uid }, { database }, first) {
      const waiting = await database.rows(sql`
        SELECT session_uid FROM user_logs WHERE target = ${uid} AND outcome ->> 'isEvaluated' = 'pending'`)
      // The sittings are named after their servers. If the school was first, the one at home is
      // the later and the only one that still waits, and the other way round.
      expect(waiting).toEqual([{ session_uid: first === 'school' ? 'home' : 'school' }])
    },
  }),
  story('an exam is sat on both servers: the sitting that began first counts', {
    given: async (learner) => ({ learner, ...(await giveTask([learner], { isexam: true })) }),
    atSchool: ({ learner, uid, task }, server) =>
      attempt(server, learner, uid, { taskID: task, assetId: 'cat' }, { genericScore: 0.25 }, 'at school'),
    // The full score at home shows that the better result does not decide: with the school first,
    // the sitting with 0.25 is the one that stays.
    atHome: ({ learner, uid, task }, server) =>
      attempt(server, learner, uid, { taskID: task, assetId: 'cat' }, { genericScore: 1 }, 'at home'),
    after: async ({ uid }, server, first) => expect(await sittings(server, uid)).toEqual([`at ${first}`]),
  }),
  ...(['school', 'hosted'] as const).map((where) =>
    story(`an exam is given again and sat anew on one server (${where}), and the first sitting goes on on the other`, {
      async given(learner) {
        const { uid, task } = await giveTask([learner], { isexam: true })
        // This sitting reaches both servers before the story parts, so one side can remove it
        // while the other adds to it.
        await attempt(both.school, learner, uid, { taskID: task, assetId: 'cat' }, {}, 'reset')
        return { learner, uid, task }
      },
      atSchool: (given, server) => (where === 'school' ? sitAnew : goOnSitting)(given, server),
      atHome: (given, server) => (where === 'hosted' ? sitAnew : goOnSitting)(given, server),
      late: 'removals',
      // The log that the other server added to the old sitting has to go as well, even when it
      // travels before the removal does.
      after: async ({ uid }, server) => expect(await sittings(server, uid)).toEqual(['anew']),
    }),
  ),
  story('an exam is opened for free work at home and sat twice, while its end is moved at school', {
    given: async (learner) => ({ learner, ...(await giveTask([learner], { isexam: true })) }),
    atSchool: ({ uid }, server) => changeAssignment(server, uid, { expiries: '2098-01-01T00:00:00.000Z' }),
    async atHome({ learner, uid, task }, server) {
      // Comes before the two sittings, since an exam would keep only the first. If the logs arrive
      // while the other server still has it as an exam, the second sitting is in danger: hence
      // `late`.
      await changeAssignment(server, uid, { isexam: false, estimated_time: 90 })
      for (const sitting of ['one', 'two']) {
        await attempt(server, learner, uid, { taskID: task, assetId: 'cat' }, {}, sitting)
      }
    },
    late: 'assignment',
    async after({ uid }, server) {
      const free = { isexam: false, estimated_time: 90, expiries: '2098-01-01T00:00:00.000Z' }
      expect(await assignmentAt(server, uid)).toMatchObject(free)
      expect((await sittings(server, uid)).sort()).toEqual(['one', 'two'])
    },
  }),
  story('a film is shown in an exam that is new at home, and seen twice there', {
    given: async (learner) => ({ learner, uid: '' }),
    atSchool: async () => undefined,
    async atHome(given, server) {
      const { uid, task } = await giveTask([given.learner], { isexam: true }, film, server)
      // The assignment does not exist until now, so its uid is written into the object that
      // `after` gets too.
      given.uid = uid
      for (const sitting of ['one', 'two']) await attempt(server, given.learner, uid, { taskID: task }, {}, sitting)
    },
    late: 'tasks',
    // An exam keeps one sitting, but a film may be seen twice. Without the task, the other server
    // cannot tell that this is a film.
    after: async ({ uid }, server) => expect((await sittings(server, uid)).sort()).toEqual(['one', 'two']),
  }),
  story('a learner hands in an exercise at school, while the trainer puts another one in its place', {
    given: async (learner) => ({ learner, ...(await giveTask([learner])) }),
    atSchool: ({ learner, uid, task }, server) => attempt(server, learner, uid, { taskID: task, assetId: 'dog' }),
    async atHome({ task }, server) {
      const { service } = await signIn(server, 'trainer1')
      const [{ id }] = (await service('tasks').find({ query: { uid: task } })).data
      // Takes `dog` out of both lists and brings in `cow`, not knowing that a learner is handing
      // in `dog` at school.
      await service('tasks').patch(id, { data1: { exersices: ['cat', 'cow'], evaluationExe: [] } })
    },
    async after({ task }, server) {
      const [{ data1 }] = await find(await signIn(server, 'trainer1'), 'tasks', { uid: task })
      // `dog` is back in both lists because there is work for it, and `cow` stays: neither side's
      // list is taken as it is.
      expect(data1).toEqual({ exersices: ['cat', 'cow', 'dog'], evaluationExe: ['dog'] })
    },
  }),
  story('a learner is deleted for good at home, with work that waits for the teacher on both sides', {
    async given() {
      const { service } = await signIn(both.school, 'incharge')
      const { user_uid: actor } = await service('user-profile').create({ user_uid: roleUid(green, 'learner') })
      const waits = { site_uuid: green, actor, verb: 'attemptAssignment', outcome: { isEvaluated: 'pending' } }
      // Written straight to the table, so that no service has a say in it. The same record is
      // inserted again later on each side.
      await insertRecord(both.school.database, tables.user_logs, waits)
      return waits
    },
    atSchool: (waits, { database }) => insertRecord(database, tables.user_logs, waits),
    async atHome(waits, server) {
      const { service } = await signIn(server, 'incharge')
      await service('getUserData').patch(null, {}, { query: { uid: [waits.actor] } })
      // It was on its way.
      await insertRecord(server.database, tables.user_logs, waits)
    },
    // `SELECT FROM` without columns is valid in PostgreSQL and gives an empty object for each row,
    // so a single log left over would fail this.
    after: async ({ actor }, { database }) =>
      expect(await database.rows(sql`SELECT FROM user_logs WHERE actor = ${actor}`)).toEqual([]),
  }),
])('%s', async (_, { given, atSchool, atHome, late, after }) => {
  // Each time has its own two learners, so that what one play leaves behind does not reach into
  // the next. The sides swap places because a merge that looks at which change is later may give
  // another result.
  const times: Time[] = [
    ['school', 'learner1', 'learner2'],
    ['home', 'learner4', 'learner5'],
  ]
  if (late) times.push(['home', 'learner7', 'learner8', late])
  for (const [first, learner, other, refused] of times) {
    const context = await given(learner, other)
    // Both servers now have what `given` made. From this common state, the changes of the two
    // sides can be told apart.
    await both.sync()
    if (first === 'school') await atSchool(context, both.school)
    await atHome(context, both.hosted)
    if (first === 'home') await atSchool(context, both.school)

    if (refused) {
      // One kind of record fails in this run while others may get through, and the report has to
      // say so. Calling `refuse` without a name lifts this, so the next run can bring the rest.
      both.refuse(refused)
      const report = await both.sync()
      both.refuse()
      expect(report).toContain('Sync did not complete')
    }
    await both.syncToTheSame()
    for (const server of [both.school, both.hosted]) await after(context, server, first)
    // A further run finds nothing to send in either direction. Records that merged to different
    // values, or were marked as changed by the merge itself, would show up here.
    expect(await both.sync()).toEqual({ LocalToWeb: {}, WebToLocal: {} })
  }
})

/** Every record as it is now; answers how to have them again. */
async function backUp({ database }: TestServer) {
  // This table belongs to no entry of `kinds`, so it is described by hand. It has to go back with
  // the records, as an older state of the server includes it.
  const state = { name: 'server_state', columns: { key: 'text', value: 'jsonb' }, secret: {} }
  // Kinds may share a table, and the set then copies it once. Secret columns are taken too,
  // because a restored account needs them.
  const saved = [state, ...new Set(Object.values(kinds).map(({ table }) => table))].map((table) => ({
    name: column(table.name),
    copy: column(`backup of ${table.name}`),
    columns: join(Object.keys({ ...table.columns, ...table.secret }).map(column), ', '),
  }))
  for (const { name, copy, columns } of saved) {
    await database.rows(sql`CREATE TABLE ${copy} AS SELECT ${columns} FROM ${name}`)
  }
  // The copies are kept, so the same backup can be restored more than once, as the last test does.
  return async () => {
    for (const { name, copy, columns } of saved) {
      await database.rows(sql`DELETE FROM ${name}`)
      await database.rows(sql`INSERT INTO ${name} (${columns}) SELECT ${columns} FROM ${copy}`)
    }
  }
}

test('a restored backup undoes nothing, and the school gets back what has travelled since', async () => {
  const { uid, task } = await giveTask(['learner7'])
  // Taken before the first run, so the restored school knows neither of the runs that followed nor
  // of what they brought.
  const restore = await backUp(both.school)
  await both.sync()
  await changeAssignment(both.hosted, uid, { title: 'Pets', learners: { learners: [uidOf('learner8')] } })
  await attempt(both.school, 'learner7', uid, { taskID: task, assetId: 'cat' })
  await both.sync()

  await restore()
  await both.syncToTheSame()
  const learners = { learners: ['learner7', 'learner8'].map((name) => uidOf(name)) }
  expect(await assignmentAt(both.school, uid)).toMatchObject({ title: 'Pets', learners })
  // The attempt was made at school itself and is missing from the backup. It can only have come
  // back from the hosted server, to which it had travelled.
  expect(await sittings(both.school, uid)).toEqual(['sitting'])
  expect(await both.sync()).toEqual({ LocalToWeb: {}, WebToLocal: {} })

  // A server that has been set up anew knows of no run.
  await restore()
  // With an empty list the school's database remembers no run, which is a harder start than an old
  // backup. It still has to reach the same records as the hosted server.
  await rememberRuns({ ...both.school, site_uuid: green }, { runs: [] })
  await both.syncToTheSame()
})
