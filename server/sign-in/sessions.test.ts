/*
 * Drives every way of signing in and out against one hosted test server, whose database all the
 * tests share. They run in order and leave traces: names and passwords change, accounts get closed
 * by wrong tries, and the school's record is rewritten. That is why most of them use a learner of
 * their own; a new test should not count on an account that an earlier one has used up. `incharge`
 * stays signed in throughout and makes the changes that need a member of staff.
 */
import type { SiteConfig } from '@records/school/site-config'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { digestOf } from '../access/secrets/keys'
import { limitTries } from '../access/secrets/tries'
import { sql } from '../database/sql'

let server: Awaited<ReturnType<typeof startTestServer>>
let incharge: Awaited<ReturnType<typeof server.signIn>>
let green: string
beforeAll(async () => {
  server = await startTestServer({ hosted: true })
  incharge = await server.signIn('Incharge@green')
  green = incharge.session.user.site_uuid
})
afterAll(() => server.close())

/**
 * Opens a new connection for each call, so that the outcome depends on the token alone and not on
 * who was signed in there before.
 */
const withToken = (accessToken: string) =>
  server.connect().service('authentication').create({ strategy: 'jwt', accessToken })

test('a stored token signs in again, on a connection whose first calls come right behind', async () => {
  const { session } = await server.signIn('learner1@green')
  const client = server.connect()
  // Both calls leave without waiting for each other. The second one has to be answered as the
  // learner's, although the sign-in before it may still be under way.
  const [again, mine] = await Promise.all([
    client.service('authentication').create({ strategy: 'jwt', accessToken: session.accessToken }),
    client.service('users').find({ query: { uid: session.user.uid } }),
  ])
  expect(again).toMatchObject({
    user: session.user,
    role: { title: 'learner' },
    userPermission: session.userPermission,
  })
  expect(mine.total).toBe(1)

  await client.service('authentication').remove(null)
  // The connection itself is still open after signing out; only its session is gone, hence a 401
  // and not a broken line.
  await expect(client.service('roles').find()).rejects.toMatchObject({ code: 401 })
})

test('a reset password ends the sessions; the new pass code leads to a new name and password', async () => {
  const learner = await server.signIn('learner2@green')
  const { uid, id } = learner.session.user
  const query = { queryType: 'resetPasscode', uid }
  const [{ passcode }] = await incharge.service('users').patch(null, { password: null }, { query })

  // The reset has to close three doors: the connection that is already signed in, the token it was
  // given, and the old password.
  await expect(learner.service('roles').find()).rejects.toMatchObject({ code: 401 })
  await expect(withToken(learner.session.accessToken)).rejects.toMatchObject({ code: 401 })
  await expect(server.signIn('learner2@green')).rejects.toMatchObject({ code: 401 })

  const accounts = server.connect().service('users')
  // This same query is sent twice on one connection. It finds nothing at first, and gives the
  // names in use once a pass code has been found on that connection.
  const names = { query: { $select: ['uid', 'username'], $limit: -1 } }
  expect(await accounts.find(names)).toEqual([])
  expect((await accounts.find({ query: { passcode } })).data).toEqual([
    { id, uid, passcode, username: 'learner2@green', site_uuid: green },
  ])
  const taken = await accounts.find(names)
  expect(taken).toContainEqual({ uid, username: 'learner2@green' })
  // The names are there to show which are taken within the school, so those of another school must
  // not be among them.
  expect(JSON.stringify(taken)).not.toContain('@blue')

  // The defaults are the choice that goes through in the end; each refusal below changes one part
  // of it.
  const choose = (username: string, password = 'tulip 7', account = id) =>
    accounts.patch(account, { username, password }, { query: { passcode } })
  // A name that is in use gives 409, while a name of another school gives 400.
  await expect(choose('learner3@green')).rejects.toMatchObject({ code: 409 })
  await expect(choose('diya@blue')).rejects.toMatchObject({ code: 400 })
  // Sent again while the first is at work, and after its answer got lost.
  await Promise.all([choose('diya@green'), choose('diya@green')])
  // Repeating a choice that was already saved succeeds, even with the name in other capitals.
  await choose('Diya@green')
  // `findByPassword` tries the password as typed and then trimmed, so the blank at the end does no
  // harm.
  await server.signIn('diya@green', 'tulip 7 ')

  // Once a choice is saved, the pass code opens nothing else: another name, another account or
  // another password gives 403.
  await expect(choose('dia@green')).rejects.toMatchObject({ code: 403 })
  await expect(choose('diya@green', 'tulip 7', id + 1)).rejects.toMatchObject({ code: 403 })
  // Sends nine wrong passwords, `tulip 8` to `tulip 16`, on top of the two refusals above. After
  // them even the right repetition gets 429.
  for (let guess = 0; guess < 9; guess++) {
    await expect(choose('diya@green', `tulip ${guess + 8}`)).rejects.toMatchObject({ code: 403 })
  }
  await expect(choose('diya@green')).rejects.toMatchObject({ code: 429 })
})

test('an answered security question leads to a new password, and no answer is ever shown', async () => {
  const learner = await server.signIn('learner3@green')
  const { uid, password_recovery = [] } = learner.session.user
  // Changes the answer to one question and sends the others back as they were read. The default
  // above covers only undefined, so null needs the `?? []`.
  const answer = (text: string) =>
    (password_recovery ?? []).map((one) => (one.question === 'Favourite pet' ? { ...one, answer: text } : one))
  const save = async () => {
    await learner.service('users').patch(null, { password_recovery: answer('Sheru') }, { query: { uid } })
    return server.database.rows(sql`SELECT recovery_answers, changed_at, "updatedAt" FROM users WHERE uid = ${uid}`)
  }
  // The first save has ended before the second begins, so this compares the row after each.
  // `updatedAt` is part of it, which shows that the second save did not touch the row at all.
  expect(await save(), 'the same answer changes nothing').toEqual(await save())
  // The own profile writes back what it has read.
  const [masked] = await learner
    .service('users')
    .patch(null, { password_recovery: answer('*******') }, { query: { uid } })
  expect(JSON.stringify(masked)).not.toContain('Sheru')

  const accounts = server.connect().service('users')
  const { data } = await accounts.find({ query: { username: 'learner3@green' } })
  // A stranger who gives the username gets the question and the id that the next steps need, but
  // no answer.
  expect(data).toEqual([{ id: masked.id, password_recovery: [{ question: 'Favourite pet' }] }])
  const asked = (text: string) => ({ id: masked.id, question: 'Favourite pet', answer: text })
  // Capitals count in an answer. That `Sheru` is still right on the next line also shows that the
  // stars sent back above did not replace it.
  expect(await accounts.find({ query: { queryType: 'checkAnswer', ...asked('sheru') } })).toEqual({ total: 0 })
  expect(await accounts.find({ query: { queryType: 'checkAnswer', ...asked('Sheru') } })).toEqual({ total: 1 })

  const recover = (text: string) =>
    accounts.patch(
      masked.id,
      { password: 'lotus 3', status: true },
      { query: { queryType: 'recoverPassword', ...asked(text) } },
    )
  await expect(recover('')).rejects.toMatchObject({ code: 403 })
  await recover('Sheru')
  // Recovering the password ends the sessions that were open under the old one.
  await expect(learner.service('roles').find()).rejects.toMatchObject({ code: 401 })
  await server.signIn('learner3@green', 'lotus 3')
})

test('a birthday recovers the password of a learner only, as it was last saved', async () => {
  // Saves the answers twice for one account, then resolves to the number of questions that a
  // stranger is offered and to 1 or 0 for whether the birth year 1980 is accepted.
  async function recovery(username: string) {
    const { service, session } = await server.signIn(username)
    const { id, password_recovery: unanswered = [] } = session.user
    let found = unanswered
    // The birth date is corrected after the first Save; the form reads stars in place of what is stored.
    for (const year of ['1979', '1980']) {
      const answers: Record<string, string> = { 'Birth year': year, 'Favourite pet': 'Sheru' }
      // A question without an entry in `answers` goes back with what was read, which may be stars.
      const password_recovery = found?.map((one) => ({ ...one, answer: answers[one.question] ?? one.answer }))
      const saved = { password_recovery, before: { password_recovery: found } }
      found = (await service('users').patch(id, saved)).password_recovery
    }
    const accounts = server.connect().service('users')
    const [{ password_recovery: offered }] = (await accounts.find({ query: { username } })).data
    const query = { queryType: 'checkAnswer', id, question: 'Birth year', answer: '1980' }
    return [offered.length, (await accounts.find({ query })).total]
  }
  // The learner is offered both questions, and 1980 from the second save counts. The member of
  // staff is offered only one, and the right birth year is refused.
  expect([await recovery('learner9@green'), await recovery('staff1@green')]).toEqual([
    [2, 1],
    [1, 0],
  ])
})

test('an inactive account is out at once', async () => {
  const learner = await server.signIn('learner4@green')
  await incharge
    .service('users')
    .patch(null, { status: false }, { query: { uid: { $in: [learner.session.user.uid] } } })
  await expect(learner.service('roles').find()).rejects.toMatchObject({ code: 401 })
  // `findAccount` reads only rows whose `status` is true, so the right password fails here just as
  // a wrong one would.
  await expect(server.signIn('learner4@green')).rejects.toMatchObject({ code: 401 })
  const query = { username: { $iLike: 'LEARNER4@green' }, site_uuid: green }
  // The name matches in any capitals, but the row holds only the status: no id, no questions.
  expect((await server.connect().service('users').find({ query })).data).toEqual([{ status: false }])
})

test('while a term is stopped, a learner learns the reason and nothing else', async () => {
  const before = await server.signIn('learner5@green')
  const { data } = await incharge.service('defs').find({ query: { keyid: 'status' } })
  // Spreads the stored `keydata` first, so that the other entries of the status record are sent
  // along unchanged.
  const setReady = (isSchoolReady: boolean) =>
    incharge.service('defs').patch(data[0].id, { keydata: { ...data[0].keydata, isSchoolReady } })
  await setReady(false)

  // A password still lets the learner in, because `signIn` does not ask whether the caller is shut
  // out. Reading the status works, and other records give 403.
  const { service } = await server.signIn('learner5@green')
  expect((await service('defs').find({ query: { keyid: 'status' } })).data[0].keydata.isSchoolReady).toBe(false)
  await expect(service('defs').find({ query: { keyid: 'class_hierarchy' } })).rejects.toMatchObject({ code: 403 })
  await expect(before.service('roles').find()).rejects.toMatchObject({ code: 403 })
  // `renew` does ask, and so refuses the very token whose connection is still open.
  await expect(withToken(before.session.accessToken)).rejects.toMatchObject({ code: 401 })
  await server.signIn('staff1@green').then((staff) => staff.service('roles').find())
  await setReady(true)
  // The earlier session was held up, not ended: it works again without a new sign-in. Setting the
  // term going also restores the shared school for the tests that follow.
  await before.service('roles').find()
})

// `constructor` would be found on a plain object; the `Map` of ways in has no such key. The token
// `x.y.z` has three parts but cannot be read.
test.each([{}, { strategy: 'constructor' }, { strategy: 'jwt', accessToken: 'x.y.z' }, { strategy: 'local' }])(
  'nobody comes in with %j',
  async (way) => {
    const { id, uid } = incharge.session.user
    // Sends the fields of a real account along, to show that a client cannot hand in a finished
    // account. The username `{}` turns into the text `[object object]`, which names nobody.
    const account = { id, uid, session_round: 0, site_uuid: green, username: {}, ...way }
    await expect(server.connect().service('authentication').create(account)).rejects.toMatchObject({ code: 401 })
  },
)

test('a partner signs people of its school in, and no others', async () => {
  const keys = { app_key: 'key', app_token: 'token' }
  // The digest has a column of its own, and `||` replaces the whole `partnerInfo` entry within
  // `keydata`.
  await server.database.rows(sql`
    UPDATE defs SET partner_digest = ${digestOf('key', 'token')}, keydata = keydata || '{"partnerInfo": {"is_active": true}}'
    WHERE site_uuid = ${green} AND keyid = 'site_config'`)
  const { service } = server.connect()
  // Starts from values that are all right, so that each refusal has the one changed value as its
  // cause.
  const enter = (change: object) =>
    service('authentication').create({
      strategy: 'partner',
      username: 'learner6@green',
      schoolId: green,
      ...keys,
      ...change,
    })
  await expect(enter({ app_token: 'guess' })).rejects.toMatchObject({ code: 401 })
  await expect(enter({ schoolId: 'another' })).rejects.toMatchObject({ code: 401 })
  // The keys and the school are right here; `findByPartner` leaves out whoever is an Admin.
  await expect(enter({ username: 'Admin@green' })).rejects.toMatchObject({ code: 401 })
  expect(await enter({})).toMatchObject({ user: { username: 'learner6@green' } })

  // The digest stays as it is, so the refusal that follows comes from `is_active` alone.
  await server.database.rows(sql`
    UPDATE defs SET keydata = keydata || '{"partnerInfo": {"is_active": false}}'
    WHERE keyid = 'site_config' AND site_uuid = ${green}`)
  await expect(enter({})).rejects.toMatchObject({ code: 401 })
})

test('before anybody has signed in, a school shows what the login screen needs', async () => {
  const { data } = await server
    .connect()
    .service('defs')
    .find({ query: { keyid: 'site_config', site_uuid: green } })
  const school: SiteConfig = data[0].keydata
  expect(school).toMatchObject({
    uuid: green,
    customer: { licenceAlias: 'GREEN', parentInfo: { customer_branding: {} } },
  })
  // Compares the complete list of keys, so an entry that is newly shown to strangers makes this
  // fail.
  expect(Object.keys(school).sort()).toEqual(['customer', 'partnerInfo', 'schoolName', 'uuid'])
})

test('of many wrong passwords at once ten are tried, and the account is closed for a while; right ones all pass', async () => {
  const guesses = Array.from({ length: 25 }, (_, number) => server.signIn('learner7@green', `guess ${number}`))
  // Turns each refusal into its message. Ten of the 25 were really compared with the password; the
  // other 15 were stopped before that and say something else.
  const refusals = await Promise.all(guesses.map((guess) => guess.catch(({ message }) => message)))
  expect(refusals.filter((message) => /Invalid/.test(message))).toHaveLength(10)
  // The right password is refused too, and other capitals do not get round the count, as `signIn`
  // counts by the name in lower case. It also turns the 429 into a 401.
  await expect(server.signIn('Learner7@green')).rejects.toMatchObject({ code: 401, message: /wait/ })
  // Fifteen is more than the ten wrong tries allowed, so this would fail if successful sign-ins
  // were counted.
  await Promise.all(Array.from({ length: 15 }, () => server.signIn('learner8@green')))
})

test('tries under way keep nobody out of a shared account; of wrong ones that end together ten are told so', async () => {
  /** As many processes would let them run: none ends before all have begun. */
  function tryTogether(account: string, answer?: string) {
    // The promise runs its callback at once, so `end` is the real resolver before the first try
    // starts. The 30th try to begin releases all of them; if the limit held one back, none would
    // end.
    let begun = 0
    let end = () => {}
    const ended = new Promise<void>((resolve) => (end = resolve))
    // Every try has its own address, so only the count for the account can stop it.
    return Array.from({ length: 30 }, (_, number) =>
      limitTries(server.database, { kind: 'sign-in', account, address: `10.0.0.${number}` }, () => {
        if (++begun === 30) end()
        return ended.then(() => answer)
      }),
    )
  }
  await Promise.all(tryTogether('shared@green', 'right'))
  const wrong = await Promise.allSettled(tryTogether('other@green'))
  // All 30 ran and found nothing. Ten are told so, and the other 20 are rejected although their
  // work was done.
  expect(wrong.filter(({ status }) => status === 'fulfilled')).toHaveLength(10)
})

test('guessed answers count for the account, however its id is spelt', async () => {
  const accounts = server.connect().service('users')
  const guess = (zeros: number) => {
    // Ten spellings of one number: an id of 7 would go out as `7`, `07`, `007` and so on. If they
    // were counted by their text, the eleventh guess would pass.
    const id = `${'0'.repeat(zeros)}${incharge.session.user.id}`
    return accounts.find({ query: { queryType: 'checkAnswer', id, question: 'Birth year', answer: '1980' } })
  }
  for (let zeros = 0; zeros < 10; zeros++) await guess(zeros)
  await expect(guess(10)).rejects.toMatchObject({ code: 429 })
})

test('wrong pass codes stop pass codes, and nobody from signing in', async () => {
  const accounts = server.connect().service('users')
  const guesses = Array.from({ length: 320 }, (_, number) => accounts.find({ query: { passcode: `code${number}` } }))
  const answers = await Promise.allSettled(guesses)
  // At most 300 of the 320 codes get an answer. Each code is different, so the count cannot hang
  // on the code itself.
  expect(answers.filter(({ status }) => status === 'rejected').length).toBeGreaterThanOrEqual(20)
  // Signing in is counted apart from pass codes and still works.
  await server.signIn('learner8@green')
})

test('signing out ends that sign-in with its renewed tokens, and no other', async () => {
  // Two sign-ins of one account get different ids from `beginSession`.
  const [phone, desktop] = [await server.signIn('learner8@green'), await server.signIn('learner8@green')]
  const otherTab = server.connect()
  const first = phone.session.accessToken
  // A renewed token keeps the id of the sign-in it came from, so this tab belongs to the phone's
  // sign-in.
  const renewed = await otherTab.service('authentication').create({ strategy: 'jwt', accessToken: first })
  await phone.service('authentication').remove(null)

  await expect(otherTab.service('roles').find()).rejects.toMatchObject({ code: 401 })
  // Both tokens carry the id that `endSession` has stored as ended.
  for (const token of [first, renewed.accessToken]) await expect(withToken(token)).rejects.toMatchObject({ code: 401 })
  await desktop.service('roles').find()
  await withToken(desktop.session.accessToken)
})
