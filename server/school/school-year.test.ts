/*
 * Plays a school's year through the services of a real test server, signed in as the in-charge of
 * one demo school. The server and its data are shared, so the tests depend on their order: the
 * first ends with a running term, which the last one stops again. Direct SQL is used where a state
 * is wanted without going through the services.
 */
import { fixedRoleUids } from '@records/people/built-in-roles'
import type { UserProfile } from '@records/people/user-profile'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { sql } from '../database/sql'
import { divisionId } from '../demo/demo-school'
import { greenValley } from '../demo/green-valley'

let server: Awaited<ReturnType<typeof startTestServer>>
let incharge: Awaited<ReturnType<typeof server.signIn>>
beforeAll(async () => {
  server = await startTestServer({ hosted: true })
  incharge = await server.signIn('incharge@green')
})
afterAll(() => server.close())

/**
 * With $limit -1 the answer is a plain list, which is why named can take its first element; the
 * defs service is asked without it and answers with data.
 */
const profiles = (query: object, who = incharge) =>
  who.service('user-profile').find({ query: { ...query, $limit: -1 } })
const named = async (firstname: string) => (await profiles({ name: { firstname } }))[0]
const change = async (firstname: string, changes: object) =>
  incharge.service('user-profile').patch((await named(firstname)).id, changes)
const definition = async (keyid: string) => (await incharge.service('defs').find({ query: { keyid } })).data[0].keydata

test('a term ends and the next begins: leavers stay away, nobody unlisted holds it up, repeats do nothing', async () => {
  const term = incharge.service('school-term')
  const next = { name: 'Next year', start_date: '', end_date: '2099-04-30', activatesLearners: true }
  await change('Riya', { status: 'lc' })
  const gone = 'rbtn_school_0_gone_a'
  // Puts Dev into a class that the school does not list. The patch below sends that same class
  // again with another change and must still be accepted.
  await server.database.rows(sql`
    UPDATE user_profile SET belongs_to = ${gone}
    WHERE site_uuid = ${greenValley.uuid} AND name ->> 'firstname' = 'Dev'`)
  expect(await change('Dev', { belongs_to: gone, gr_no: '7' })).toMatchObject({ gr_no: '7' })
  // With the user switched off, Naina must not appear in the counts.
  await incharge.service('users').patch(null, { status: false }, { query: { uid: (await named('Naina')).user_uid } })

  // Makes the update of the learners fail after the definitions have been written. That the term
  // still runs afterwards shows that the whole step was rolled back. NOT VALID skips the rows
  // already there but still checks new writes.
  await server.database.rows(sql`ALTER TABLE user_profile ADD CONSTRAINT fault CHECK (status <> 'pending') NOT VALID`)
  await expect(term.patch('stop', {})).rejects.toMatchObject({ code: 500 })
  expect(await term.find()).toMatchObject({ isRunning: true, pending: 0 })
  await server.database.rows(sql`ALTER TABLE user_profile DROP CONSTRAINT fault`)

  await term.patch('stop', {})
  // The nine are the learners settled further down: three pass out and six complete.
  expect(await term.find()).toEqual({ isRunning: false, pending: 9, unplaced: 0, unnumbered: 0 })
  expect(await named('Riya')).toMatchObject({ status: 'lc' })
  expect(await named('Kavita')).toMatchObject({ status: null })
  expect(await profiles({ status: 'pending' }, await server.signIn('incharge@blue'))).toEqual([])
  await expect(term.create(next)).rejects.toMatchObject({ code: 409 })

  // Placing one learner moves him from pending to unplaced, 9 to 8 and 1. The second stop must
  // leave that as it is and not make him pending again.
  await change('Aarav', { belongs_to: divisionId('V', 'A') })
  await term.patch('stop', {})
  expect(await term.find()).toMatchObject({ pending: 8, unplaced: 1 })

  for (const firstname of ['Vihaan', 'Sara', 'Tenzin']) await change(firstname, { status: 'passout' })
  for (const firstname of ['Aarav', 'Diya', 'Zoya', 'Kabir', 'Ishita', 'Arjun']) {
    // The 0 is what makes these six count as unnumbered; a learner who keeps a number would not.
    await change(firstname, { status: 'complete', roll_no: 0 })
  }
  expect(await term.find()).toMatchObject({ pending: 0, unplaced: 0, unnumbered: 6 })
  await term.patch('roll-numbers', {})
  const numbered = await profiles({ belongs_to: divisionId('IV', 'B'), $sort: { roll_no: 1 } })
  // The index starts at 0, so Bhatt is expected with 1, Ghosh with 2 and Reddy with 3.
  expect(numbered).toMatchObject(
    ['Bhatt', 'Ghosh', 'Reddy'].map((lastname, place) => ({ name: { lastname }, roll_no: place + 1 })),
  )

  // A term that starts on the day it ends is refused too.
  await expect(term.create({ ...next, start_date: next.end_date })).rejects.toMatchObject({ code: 400 })
  // The second call waits for the lock, then finds the same term running and succeeds without
  // adding it. The list checked below therefore has two terms, not three.
  await Promise.all([term.create(next), term.create(next)])
  await expect(term.create({ ...next, name: 'Another' })).rejects.toMatchObject({ code: 409 })
  expect(await definition('academicTerm')).toMatchObject([{ active: false }, { name: 'Next year', active: true }])
  expect(await named('Aarav')).toMatchObject({ status: '', roll_no: 1, is_synced: false })
  expect(await named('Vihaan')).toMatchObject({ status: 'passout' })
})

test('new divisions get their learners, each with a pass code of the own, or nobody is made', async () => {
  const siteUid = incharge.session.user.site_uuid
  const fill = (...entries: [string, number | null][]) =>
    incharge
      .service('default-school-setup-student')
      .create(entries.map(([classId, totalStudent]) => ({ studentId: 'New', totalStudent, classId, siteUid })))
  const [one, other] = [divisionId('V', 'A'), divisionId('V', 'B')]

  // The second entry names a standard and not a division. The valid first entry must not be
  // carried out either, which the exact count of three below confirms.
  await expect(fill([one, 2], ['rbtn_school_0_v', 2])).rejects.toMatchObject({ code: 400 })
  await expect(fill([one, 1000])).rejects.toMatchObject({ code: 400 })
  // The same request twice must leave three learners, not six; a null number makes none.
  for (const _answer of ['lost', 'arrives']) await fill([one, 3], [other, null])

  const made = await profiles({ name: { firstname: 'New' } })
  expect(made).toMatchObject(['1', '2', '3'].map((lastname) => ({ name: { lastname }, belongs_to: one })))
  const uid = made.map(({ user_uid }: { user_uid: string }) => user_uid)
  // A total of three distinct pass codes for three users means that no two share one.
  expect(await incharge.service('users').find({ query: { uid, $distinct: 'passcode', $limit: 0 } })).toEqual({
    total: 3,
  })

  // The school is set up once more, by when one of them has a user name, and the office has written to another's parents.
  await server.database.rows(sql`UPDATE users SET username = 'new1@green' WHERE uid = ${uid[0]}`)
  await incharge.service('user-profile').patch(made[1].id, { address: { city: 'Pune' } })
  // Unlike the user name and the address of the other two, a status and a roll number do not keep
  // a learner from being replaced.
  await incharge.service('user-profile').patch(made[2].id, { status: 'pending', roll_no: 3 })
  const { id, keydata } = (await incharge.service('defs').find({ query: { keyid: 'class_hierarchy' } })).data[0]
  const [, standard] = keydata.children[0].children
  // Takes the first division out of the tree, so that its learners belong to a class no longer
  // listed when the next one is filled.
  standard.children = standard.children.filter((division: { id: string }) => division.id !== one)
  await incharge.service('defs').patch(id, { keydata })
  await fill([other, 1])
  // Each found user is looked up among the first three: 0 and 1 are still there, the third is
  // gone, and -1 is the newly made one.
  expect(
    (await profiles({ name: { firstname: 'New' } })).map(({ user_uid }: UserProfile) => uid.indexOf(user_uid)),
  ).toEqual([0, 1, -1])
})

test('a division in which somebody waits for a roll number is numbered as a whole, but for who has left', async () => {
  const term = incharge.service('school-term')
  const add = (division: string, [lastname, status, roll_no]: [string, string | null, number]) =>
    incharge.service('user-profile').create({
      user_uid: fixedRoleUids.learner,
      name: { firstname: 'Roll', lastname },
      belongs_to: divisionId('IV', division),
      status,
      roll_no,
    })
  const numbersOf = async (division: string) => {
    const found = await profiles({
      name: { firstname: 'Roll' },
      belongs_to: divisionId('IV', division),
      $sort: { name: 1 },
    })
    return found.map(({ roll_no, status }: UserProfile) => `${roll_no} ${status}`)
  }
  // Empties all divisions first, so that only the learners added below take numbers.
  await server.database.rows(sql`UPDATE user_profile SET belongs_to = '' WHERE site_uuid = ${greenValley.uuid}`)

  await term.patch('stop', {})
  await add('A', ['Ahuja', null, 0])
  await add('A', ['Bhatt', 'detain', 1])
  await add('A', ['Chand', 'commit', 1])
  await add('A', ['Das', 'passout', 2])
  await add('A', ['Edwin', 'complete', 9])
  await add('B', ['Fernandes', null, 5])
  await add('B', ['Ghosh', '', 0])
  await term.patch('roll-numbers', {})
  // Edwin waits as complete and Ahuja as new, so the division is due. By name Ahuja gets 1, Chand
  // 2 and Edwin 3; Bhatt, detained, may still move and comes last with 4. Das has passed out and
  // keeps his old 2.
  expect(await numbersOf('A')).toEqual(['1 commit', '4 detain', '2 commit', '2 passout', '3 commit'])
  // Both came while the term was stopped, so null and an empty status wait alike, and the old 5
  // gives way to 1.
  expect(await numbersOf('B')).toEqual(['1 commit', '2 commit'])

  // Nobody may be left to promote, or the new term would be refused.
  await server.database.rows(sql`UPDATE user_profile SET status = 'commit' WHERE status = 'detain'`)
  await term.create({ name: 'The year after', start_date: '', end_date: '2100-04-30', activatesLearners: true })
  await add('B', ['Hegde', null, 0])
  await term.patch('roll-numbers', {})
  // The term runs again, so Hegde does not wait and nothing is renumbered. The first two show the
  // empty status that activation gave them.
  expect(await numbersOf('B')).toEqual(['1 ', '2 ', '0 null'])
})
