/*
 * Runs the user-logs service against a started test server, with an in-charge, a trainer and a
 * learner signed in once for the whole file. The helpers build upon each other: give makes a task
 * and its assignment, played an outcome, attempt a log around it, and write sends that log. Where
 * attempts of one test could disturb another, the test makes an assignment of its own instead of
 * using homework. Some tests also change rows directly, to age an account or hand an assignment to
 * another author.
 */
import { ONLY_LAST_RECORDING } from '@records/work/older-book-record'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { sql } from '../database/sql'

/**
 * A typeof in a type is resolved by the compiler alone, so it may name server before the line that
 * declares it.
 */
type Session = Awaited<ReturnType<typeof server.signIn>>
let server: Awaited<ReturnType<typeof startTestServer>>
let incharge: Session
let trainer: Session
let learner: Session
let homework: string
beforeAll(async () => {
  server = await startTestServer()
  incharge = await server.signIn('incharge@green')
  trainer = await server.signIn('trainer1@green')
  learner = await server.signIn('learner1@green')
  // Records may come late.
  homework = await give({ expiries: '2020-02-01T00:00:00Z', isDeleted: true })
})
afterAll(() => server.close())

/**
 * Returns the uid of the assignment, not of its task. The changes are spread last and reach the
 * assignment only, so they can replace its learners, start or uid, while a task with other
 * exercises has to be passed as given.
 */
async function give(changes: object, tasktype = 'assets', given?: { uid: string }): Promise<string> {
  const task =
    given ?? (await trainer.service('tasks').create({ title: 'Animals', tasktype, data1: {}, estimated_time: 60 }))
  const assignment = await trainer.service('assignment').create({
    title: 'Animals',
    tasks: { tasks: [task.uid] },
    learners: { learners: [learner.session.user.uid] },
    commences: '2020-01-01T00:00:00Z',
    expiries: '2099-01-01T00:00:00Z',
    estimated_time: 60,
    isexam: false,
    ...changes,
  })
  return assignment.uid
}

const context = { taskID: 'task', assetId: 'cat' }
/**
 * The changes replace whole fields: an overriding userAnswer drops the default answer with its
 * score and duration instead of merging with it.
 */
const played = (value: string, changes: object = {}) => ({
  attempts: 1,
  userAnswer: [{ ans: [true], duration: 900, score: '0.67' }],
  actualAnswer: [true],
  genericScore: 0.67,
  isEvaluated: 'auto',
  duration: 900,
  assetType: { group: 'practice', value },
  ...changes,
})
/**
 * Reads homework at the moment of the call, so it must not run before beforeAll is through. Rows
 * of test.each are built earlier, when the tests are collected, which is why the table below wraps
 * its logs in functions.
 */
const attempt = (outcome: object, changes: object = {}) => ({
  verb: 'attemptAssignment',
  target: homework,
  context,
  outcome,
  session_uid: 'sitting',
  ...changes,
})
/**
 * The default is evaluated at each call, so it finds the learner whom beforeAll has signed in by
 * then.
 */
const write = (log: object, who = learner) => who.service('user-logs').create(log)
const change = { action: 'edit', value: { oldValue: '', newValue: [{ id: 1 }] } }
const unscored = { attempts: null, userAnswer: null, actualAnswer: null, genericScore: null, isEvaluated: null }

// prettier-ignore
test.each<[string, () => [log: object, who?: Session]]>([
  ['an attempt without score', () => [attempt(played('REC', { genericScore: null, userAnswer: null }))]],
  ['a game', () => [attempt(played('SFA', { genericScore: 2 / 3, userAnswer: [{ ans: { userans: [] }, duration: 5, score: 1 }] }))]],
  ['a recording that no teacher hears', () => [attempt(played('REC', { isEvaluated: 'complete', studentEvaluation: ['', 'good'], teacherEval: ['noevaluation'], comments: '', teacherRec: null }))]],
  ['a medium', () => [attempt(played('MediaAssignment', { userAnswer: [], actualAnswer: [], genericScore: 1 }))]],
  ['a task opened from the older list', () => [attempt(played('MC'), { context: { ...context, taskID: '' } })]],
  ['practice in a course', () => [{ verb: 'courseView', context, outcome: played('MC', { userAnswer: [{ ans: 1, duration: 4 }] }), session_uid: '' }]],
  ["a teacher's look at an exercise", () => [{ verb: 'courseView', context: { assetId: 'cat' }, outcome: played('MC', unscored) }, trainer]],
  ['a preview', () => [{ verb: 'courseView', context: 'cat', outcome: null }, trainer]],
  ['a rating outside an assignment', () => [{ verb: 'ratingAssignment', target: '', outcome: { learnerRating: 5, session_uid: 'sitting' } }]],
  ['an evaluation', () => [{ verb: 'evaluateAssignment', target: homework, context, outcome: { oldValue: attempt(played('REC')), newValue: attempt(played('REC')) } }, trainer]],
  ['a changed task', () => [{ verb: 'task', target: 'task', outcome: { ...change, duration: 4000 } }, trainer]],
  ['the own profile', () => [{ verb: 'profile', target: 'me', outcome: change }]],
  ['a pass-out', () => [{ verb: 'passout', target: null, outcome: change }, incharge]],
  ['a synchronisation', () => [{ verb: 'sync', outcome: { success: {} } }, incharge]],
])('%s is written down', async (_name, prepare) => {
  // The rows differ too much in form for a common outcome, so a numeric id is the sign that the
  // log passed the check of its verb and was stored.
  expect(await write(...prepare())).toMatchObject({ id: expect.any(Number) })
})

test.each([
  { genericScore: 1000 },
  { genericScore: 'abc' },
  { genericScore: -1 },
  { duration: 'x' },
  { userAnswer: [{ score: '7.00' }] },
  { isEvaluated: 'perfect' },
  { teacherEval: ['perfect'] },
  { comments: 'Well done' },
  { teacherRec: 'applause' },
])('an attempt with %j is refused', async (fault) => {
  // The fault replaces one field of an otherwise ordinary outcome, so the 400 is down to that
  // field.
  await expect(write(attempt(played('REC', fault)))).rejects.toMatchObject({ code: 400 })
})

// An impossible time must not cost the learner the attempt. The value goes in twice, for the whole
// and inside the answer, and both come back as 0 while the score stays 0.67.
test.each([-120_000, 1e300, NaN])('an attempt of %d ms counts, its time does not', async (duration) => {
  const { outcome } = await write(attempt(played('MC', { duration, userAnswer: [{ ans: [true], duration }] })))
  expect(outcome).toMatchObject({ genericScore: 0.67, duration: 0, userAnswer: [{ duration: 0 }] })
})

/**
 * Taken once, so that equal numbers of days give equal strings throughout the file and can be
 * compared exactly. A negative number lies ahead: daysAgo(-1) is tomorrow.
 */
const startOfTests = Date.now()
const daysAgo = (days: number) => new Date(startOfTests - days * 86_400_000).toISOString()

test.each([
  ['waited for two days', {}, daysAgo(2), daysAgo(2)],
  ['claims to be older than its assignment', {}, '2019-01-01T00:00:00Z', '2020-01-01T00:00:00Z'],
  ['claims to come from tomorrow', {}, daysAgo(-1), daysAgo(0)],
  ['names no time', {}, undefined, daysAgo(0)],
  ['belongs to an exam', { isexam: true }, daysAgo(2), daysAgo(0)],
])('an attempt that %s has its place among the others', async (_case, assignment, createdAt, place) => {
  // The start that give sets is 2020-01-01, so a claim of 2019 is moved up to it, and one from
  // tomorrow is brought back to now. For an exam writeAttempt passes no claimed time on, hence the
  // present instead of two days ago.
  const log = await write(attempt(played('MC'), { target: await give(assignment), createdAt }))
  // The places were worked out when this file was read.
  const hoursFrom = (time: string, other: string) => Math.abs(Date.parse(time) - Date.parse(other)) / 3_600_000
  // An hour is far more than the tests need to get here, and far less than the day by which the
  // nearest wrong place would be off.
  expect(hoursFrom(log.createdAt, place)).toBeLessThan(1)
  // However far createdAt is dated back, updatedAt tells when the log arrived.
  expect(hoursFrom(log.updatedAt, daysAgo(0))).toBeLessThan(1)
})

test('the time that a teacher spent without a line counts for its own day, and a login for that of its arrival', async () => {
  const { uid } = trainer.session.user
  // The age of the account limits how far back a log of the teacher can be dated: with 200 days, a
  // claim of 150 is kept and one of 300 becomes 200.
  await server.database.rows(sql`UPDATE users SET "createdAt" = ${daysAgo(200)} WHERE uid = ${uid}`)
  // Looks only at days more than 100 days back, so that what other tests write for the same
  // trainer today stays out of the sums.
  const longAgo = (verb: string) =>
    server.database.rows(sql`
      SELECT ms FROM log_sums WHERE actor = ${uid} AND verb = ${verb} AND day < ${daysAgo(100)}`)
  const shown = { verb: 'courseView', context: { assetId: 'cat' }, outcome: played('MC', unscored) }
  const dates: string[] = []
  for (const days of [150, 300, -1])
    dates.push((await write({ ...shown, createdAt: daysAgo(days) }, trainer)).createdAt)
  expect(dates.slice(0, 2)).toEqual([daysAgo(150), daysAgo(200)])
  expect(Date.parse(String(dates[2]))).toBeLessThanOrEqual(Date.now())
  // Each sum is the 900 ms from played, one for the day 150 days ago and one for the day 200 days
  // ago. The third log landed on today and is not among them.
  expect(await longAgo('courseView')).toMatchObject([{ ms: 900 }, { ms: 900 }])

  // The claimed time of a login is ignored, so no sum appears on the old day.
  await write({ verb: 'login', createdAt: daysAgo(150) }, trainer)
  expect(await longAgo('login')).toEqual([])
})

test('homework whose start is moved while children are at it takes what they have done, and is gone for the others', async () => {
  const classmate = await server.signIn('learner2@green')
  const learners = [learner, classmate].map(({ session }) => session.user.uid)
  const target = await give({ learners: { learners } })
  const find = async (who: Session) => (await who.service('assignment').find({ query: { uid: target } })).data
  // The id is split off because patch takes it separately; the rest goes back whole with nothing
  // but the start replaced.
  const [{ id, ...assignment }] = await find(trainer)
  const commences = new Date(Date.now() + 86_400_000).toISOString()
  await trainer.service('assignment').patch(id, { ...assignment, commences })
  expect(await find(learner)).toEqual([])

  const log = await write(attempt(played('MC'), { target, createdAt: daysAgo(2) }))
  // Two days ago lies after the original start of 2020, and givenAssignment takes the earlier of
  // commences and begun_at, so the new start does not push the time forward.
  expect(log.createdAt).toBe(daysAgo(2))
  expect(await find(learner)).toMatchObject([{ commences }])
  expect(await find(classmate)).toEqual([])

  // As if the server's clock had fallen behind the only start that it knows.
  await server.database.rows(sql`UPDATE assignment SET begun_at = NULL WHERE uid = ${target}`)
  // With begun_at gone and commences a day ahead, it is the attempt stored above that lets
  // isUnderWay accept this one. The test passes if the call does not throw.
  await write(attempt(played('MC'), { target }))
})

test('an exercise that the teacher replaces while learners are at it comes back with its record, and no other does', async () => {
  const { service } = trainer
  const ofTeacher = { evaluationExe: ['dog'] }
  const task = await service('tasks').create({
    title: 'Animals',
    tasktype: 'assets',
    data1: { exersices: ['ant', 'cat', 'dog'], ...ofTeacher },
    estimated_time: 60,
  })
  const change = (exersices: string[], more: object) =>
    service('tasks').patch(task.id, { data1: { exersices, ...more } })
  // The ant leaves before there is an assignment, so no learner can have had it. The dog leaves
  // only after one has been given.
  await change(['cat', 'dog'], ofTeacher)
  const target = await give({}, 'assets', task)
  await change(['cat', 'cow'], { evaluationExe: [] })

  const handIn = (assetId: string) => write(attempt(played('MC'), { target, context: { taskID: task.uid, assetId } }))
  // All three records are accepted, but just one exercise returns: the dog, added at the end
  // together with its entry in evaluationExe. The ant was gone too early, and the whale was never
  // in the task.
  for (const assetId of ['dog', 'ant', 'whale']) await handIn(assetId)
  const [{ data1 }] = (await service('tasks').find({ query: { uid: task.uid } })).data
  expect(data1).toEqual({ exersices: ['cat', 'cow', 'dog'], ...ofTeacher })
})

test('whoever is taken out of an assignment while at work is in it again with the first record', async () => {
  const classmate = await server.signIn('learner2@green')
  const uid = crypto.randomUUID()
  const all = [classmate, learner].map(({ session }) => session.user.uid)
  await give({ uid, learners: { learners: all } })
  // Sending the same uid again with the default learners takes the classmate out and leaves the
  // learner in.
  await give({ uid })
  await write(attempt(played('MC'), { target: uid }), classmate)
  const [{ learners }] = (await trainer.service('assignment').find({ query: { uid } })).data
  // The classmate is appended behind the learner by giveAgain, which is not the order of all, so
  // both lists are sorted first.
  expect(learners.learners.sort()).toEqual(all.sort())
})

test('the exercises of an exam stay from its start', async () => {
  const { service } = trainer
  const change = async (uid: string) => {
    // The way to the task leads through the assignment, since give returns only the uid of the
    // latter and patch needs the id of the former.
    const [{ tasks }] = (await service('assignment').find({ query: { uid } })).data
    const [{ id }] = (await service('tasks').find({ query: { uid: tasks.tasks[0] } })).data
    return service('tasks').patch(id, { data1: { exersices: ['cow'] } })
  }
  // Nobody has written an attempt at either exam, so the start alone decides: 2098 leaves the
  // exercises open, while the default of 2020 has passed and fixes them.
  await change(await give({ isexam: true, commences: '2098-01-01T00:00:00Z' }))
  await expect(change(await give({ isexam: true }))).rejects.toMatchObject({ code: 409 })
})

test('a log that is sent again is written once', async () => {
  const log = attempt(played('MC'), { uid: crypto.randomUUID(), actor: 'somebody' })
  // Sent at the same time, both may find no earlier log, so it takes the duplicate error at the
  // insert to bring them to one row.
  const [first, second] = await Promise.all([write(log), write(log)])
  // The actor in the body has no effect: writeLog puts in the caller.
  expect(first).toMatchObject({ ...log, actor: learner.session.user.uid })
  expect(second.id).toBe(first.id)
  // A uid that belongs to somebody else's log does not return that log, because findEqual also
  // asks for the actor; the conflict stands.
  await expect(write({ uid: first.uid, verb: 'login' }, trainer)).rejects.toMatchObject({ code: 409 })

  // These logs carry no uid, so they are recognised by actor, target and assetId.
  const book = { verb: 'readBook', target: '', context: { assetId: 'book' }, outcome: { pagesRecord: [] } }
  const [window1, window2] = await Promise.all([write(book), write(book)])
  expect(window2.id).toBe(window1.id)
  const recording = { pagesRecord: [{ visitedOn: [], recordedAudio: `data:audio/wav;base64,${'A'.repeat(99)}` }] }
  await expect(learner.service('user-logs').patch(window1.id, { outcome: recording })).rejects.toMatchObject({
    code: 400,
  })
})

test('a teacher evaluates an attempt; its learner changes nothing of it, but closes it by reading the book again', async () => {
  const patch = (who: Session, id: number, outcome: object) => who.service('user-logs').patch(id, { outcome })
  // Each call hands in a new reading of the same book, which closes the earlier ones as a side
  // effect.
  const read = async () => (await write(attempt(played('BOOK', { isEvaluated: 'pending' })))).id
  const marked = played('BOOK', {
    isEvaluated: 'complete',
    teacherEval: ['poor', null, ['good', '']],
    comments: 'Slower.',
  })
  const evaluated = await read()
  await expect(patch(learner, evaluated, marked)).rejects.toMatchObject({ code: 403 })
  await expect(patch(trainer, evaluated, { ...marked, genericScore: 2 })).rejects.toMatchObject({ code: 400 })
  // The learner's own work stays as it is, whatever comes with the evaluation.
  await patch(trainer, evaluated, { ...marked, duration: 1, attempts: 9, userAnswer: [], rumour: 'lazy' })

  const replaced = await read()
  // Here unscored is the id of a reading that is marked 'auto' and waits for nobody, not the
  // constant above.
  const { id: unscored } = await write(attempt(played('BOOK')))
  await read()
  const outcomeOf = async (id: number) => (await learner.service('user-logs').find({ query: { id } })).data[0].outcome
  // The teacher's marks and comment are kept, with the note put behind them. Duration 900 and one
  // attempt show that the 1 and 9 sent along were dropped, as was the rumour.
  expect(await outcomeOf(evaluated)).toEqual({ ...marked, comments: `Slower.${ONLY_LAST_RECORDING}` })
  // A reading that still waited becomes complete without any marks, while the automatic one below
  // gets the note and keeps its isEvaluated.
  expect(await outcomeOf(replaced)).toEqual(played('BOOK', { isEvaluated: 'complete', comments: ONLY_LAST_RECORDING }))
  expect(await outcomeOf(unscored)).toEqual(played('BOOK', { comments: ONLY_LAST_RECORDING }))
  await expect(patch(trainer, replaced, marked)).rejects.toMatchObject({
    message: 'The book has been read again meanwhile',
  })
})

test('of the readings of a book the latest waits for the teacher, in whatever order they come, and no other work is closed', async () => {
  const classmate = await server.signIn('learner2@green')
  const learners = [learner, classmate].map(({ session }) => session.user.uid)
  const [target, colleagues] = [await give({ learners: { learners } }), await give({})]
  // With another author, this assignment stands for work that waits for a different teacher.
  await server.database.rows(sql`
    UPDATE assignment SET created_by = ${incharge.session.user.uid} WHERE uid = ${colleagues}`)
  const handIn = (day: number, changes: object = {}, value = 'BOOK', who = learner) =>
    write(
      attempt(played(value, { isEvaluated: 'pending' }), {
        target,
        context: { ...context, assetId: 'kite' },
        createdAt: daysAgo(day),
        ...changes,
      }),
      who,
    )
  // The first four differ from the last in one respect each: assignment, book, kind of exercise,
  // learner. Being nine days old, they would be closed by the reading of two days ago if that
  // respect were not compared.
  const waiting = [
    await handIn(9, { target: colleagues }),
    await handIn(9, { context: { ...context, assetId: 'dog' } }),
    await handIn(9, {}, 'REC'),
    await handIn(9, {}, 'BOOK', classmate),
    await handIn(2),
  ]
  // Arrives last but was done a day before the one of two days ago, so it is this one that gets
  // closed.
  await handIn(3)
  // A reading from now that is not pending and has no answer must leave the waiting one alone.
  await write(attempt(played('BOOK', { userAnswer: null }), { target, context: { ...context, assetId: 'kite' } }))
  const found = await server.database.rows<{ id: number }>(sql`
    SELECT id FROM user_logs WHERE target IN (${target}, ${colleagues}) AND outcome ->> 'isEvaluated' = 'pending' ORDER BY id`)
  // The readings were written one after the other, so the order by id is the order of the list.
  expect(found.map(({ id }) => id)).toEqual(waiting.map(({ id }) => id))
})

test('of two teachers who evaluate the same attempt at once, the second is refused; the same Save may come again', async () => {
  const { id } = await write(attempt(played('REC', { isEvaluated: 'pending' })))
  const evaluation = (teacherEval: string[]) =>
    played('REC', { isEvaluated: 'complete', teacherEval, comments: `${teacherEval}`, teacherRec: null })
  const save = (who: Session, outcome: object) => who.service('user-logs').patch(id, { outcome })
  const saves = await Promise.allSettled([save(trainer, evaluation(['good'])), save(incharge, evaluation([]))])
  // An empty rest proves that at most one Save got through; if none had, kept would be undefined
  // and the next step would fail.
  const [kept, ...more] = saves.flatMap((one) => (one.status === 'fulfilled' ? [one.value] : []))
  expect(more).toEqual([])

  // Whichever teacher came first, the trainer may repeat the stored evaluation, but a different
  // one meets the conflict.
  expect((await save(trainer, kept.outcome)).outcome).toEqual(kept.outcome)
  const other = save(trainer, evaluation(['poor']))
  await expect(other).rejects.toMatchObject({ code: 409, message: 'It has been evaluated meanwhile' })
})

test('an exam takes one sitting until the teacher resets it; its media may be seen again', async () => {
  const target = await give({ isexam: true })
  const sit = (session_uid: string) => write(attempt(played('MC'), { target, session_uid }))
  // Four sittings start at once and only one may win, which a check before the insert could not
  // ensure by itself.
  const tabs = await Promise.allSettled(['one', 'two', 'three', 'four'].map(sit))
  const [taken, ...more] = tabs.flatMap((tab) => (tab.status === 'fulfilled' ? [tab.value] : []))
  expect(more).toEqual([])
  // The sitting that won goes on writing. This second attempt is why the reset below removes two
  // logs.
  await sit(taken.session_uid)
  await expect(sit('later')).rejects.toMatchObject({ code: 409 })
  // An empty id becomes null in writeLog, and an exam cannot be sat without one.
  await expect(sit('')).rejects.toMatchObject({ code: 400 })

  const query = { actor: taken.actor, target, verb: 'attemptAssignment' }
  expect(await trainer.service('user-logs').remove(null, { query })).toHaveLength(2)
  // A reset does not revive the removed sitting; the learner has to start with a new id.
  await expect(sit(taken.session_uid)).rejects.toMatchObject({ code: 409 })
  await sit('later')

  const films = await give({ isexam: true }, 'media')
  for (const session_uid of ['one', 'two'])
    await write(attempt(played('MediaAssignment'), { target: films, session_uid }))
})

test('what a learner wrote is kept with its formatting, and with no other markup', async () => {
  const text1 = '<b>Hi</b><img src=x onerror=alert(1)><b onclick=alert(1)>'
  const { outcome } = await write(attempt(played('NB', { userAnswer: [{ ans: [[{ text1 }]] }] })))
  // A bare b tag survives, whereas the image and the b with an attribute lose their opening
  // bracket to an entity and turn into text.
  expect(outcome.userAnswer[0].ans[0][0].text1).toBe('<b>Hi</b>&lt;img src=x onerror=alert(1)>&lt;b onclick=alert(1)>')
})
