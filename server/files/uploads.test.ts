/*
 * Sends files to a running test server through its services, then looks at the answers, the
 * folders on disk and the database. One server serves all the tests, which run in order, so what
 * one leaves behind, such as a half-sent recording among the arrivals, is still there for the
 * next. Tests of a limit therefore sign in as learners whom the other tests leave alone. `asUri`
 * turns bytes into the data URI that a client sends, and `record` sends a whole recording in one
 * call and gives back its id. Refusals are told apart by their numeric `code`.
 */
import { existsSync, readdirSync, readFileSync, symlinkSync, utimesSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { WordEntry } from '@records/content/word-entry'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestServer, wav } from '../../tests/server/test-server'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { words } from '../demo/words'
import { arrivals, clearArrivals } from './arrivals'
import { filePlaces } from './places'

type Session = Awaited<ReturnType<typeof server.signIn>>
let server: Awaited<ReturnType<typeof startTestServer>>
let learner: Session
let trainer: Session
beforeAll(async () => {
  server = await startTestServer()
  learner = await server.signIn('learner1@green')
  trainer = await server.signIn('trainer1@green')
})
afterAll(() => server.close())

/**
 * The eight bytes of the PNG signature are enough to be taken for a picture. With 'latin1' `\x89`
 * stays one byte; UTF-8 would make two of it and spoil the signature.
 */
const png = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')
const asUri = (file: Buffer | string, type = 'audio/wav') =>
  `data:${type};base64,${Buffer.from(file).toString('base64')}`
const record = async ({ service }: Session): Promise<string> =>
  (await service('uploads').create({ type: 'recording', uri: asUri(wav()) })).id

test('a recording is played back, also from its middle', async () => {
  const id = await record(learner)
  // In this WAV file bytes 36 to 39 are the name of the data chunk, so the right slice reads as
  // the word 'data'.
  const answer = await fetch(`${server.address}/media/userUploadedData/${id}`, { headers: { range: 'bytes=36-39' } })
  expect([answer.status, answer.headers.get('content-type'), await answer.text()]).toEqual([206, 'audio/wav', 'data'])
})

test('a file comes in parts, and none is kept that lacks one', async () => {
  const uri = asUri(wav())
  const send = ({ service }: Session, from: number, to?: number) =>
    service('uploads').create({ type: 'recording', uri: uri.slice(from, to), from, hasMore: to !== undefined })
  // The text before the base64 has 22 characters, so a cut at 101 leaves 79 of base64. That is no
  // multiple of four: the parts can't be decoded one by one, and the file is right only if they
  // are joined first.
  await send(learner, 0, 101)
  // A whole recording in between must not disturb the one that is half sent.
  await record(learner)
  // The trainer has sent no beginning, and what the learner has begun does not count for somebody
  // else.
  await expect(send(trainer, 101)).rejects.toMatchObject({ code: 409 })
  const { id } = await send(learner, 101)
  expect(readFileSync(join(filePlaces(server.settings).uploads, id))).toEqual(wav())

  await send(learner, 0, 101)
  // Only 101 characters have arrived, so a part that starts at 202 would leave a gap.
  await expect(send(learner, 202)).rejects.toMatchObject({ code: 409 })
  for (const from of [-1, 0.5, 'here']) await expect(send(learner, from as number)).rejects.toMatchObject({ code: 400 })
})

test('a named file goes on over any connection, and is kept once however often it ends', async () => {
  const uri = asUri(wav())
  const uid = crypto.randomUUID()
  // Two sessions of the same person, as after a lost line. The `uid` sent along ties their parts
  // together.
  const [one, other] = [await server.signIn('learner2@green'), await server.signIn('learner2@green')]
  const send = ({ service }: Session, from: number, to?: number) =>
    service('uploads').create({ type: 'recording', uid, uri: uri.slice(from, to), from, hasMore: to !== undefined })

  await send(one, 0, 101)
  // The refusal says how much has arrived, which tells the sender where to go on. For the trainer
  // it is 0 although the `uid` is the same, because the id is made from the sender as well.
  await expect(send(other, 202)).rejects.toMatchObject({ code: 409, data: { arrived: 101 } })
  await expect(send(trainer, 101)).rejects.toMatchObject({ code: 409, data: { arrived: 0 } })
  // The second of these repeats a part that has arrived already, and is accepted.
  for (const sender of [other, one]) await send(sender, 101, 202)
  // Both last parts are under way at once. Whichever loses must answer with the id of the one file
  // instead of an error.
  const ids = new Set((await Promise.all([send(one, 202), send(other, 202)])).map(({ id }) => id))
  // A part that starts at the end is empty. The file is already kept, so its id comes back before
  // any part is looked at.
  ids.add((await send(one, uri.length)).id)
  expect(ids.size).toBe(1)
  const [id = ''] = ids
  expect(readFileSync(join(filePlaces(server.settings).uploads, id))).toEqual(wav())
  expect(readdirSync(arrivals(server.settings)).filter((name) => name.endsWith(id))).toEqual([])

  const small = { type: 'recording', uid: crypto.randomUUID(), uri, from: 0, hasMore: false }
  const answers = [await one.service('uploads').create(small), await other.service('uploads').create(small)]
  expect(answers[0]).toEqual(answers[1])
  const owner_uid = one.session.user.uid
  // Two names were sent, so there are two rows, however many calls it took. A SELECT without
  // columns still gives one row for each match.
  expect(await server.database.rows(sql`SELECT FROM uploads WHERE owner_uid = ${owner_uid}`)).toHaveLength(2)
})

test('nothing is left of a file that is refused, nor of one that the disk has no room for', async () => {
  const { service } = await server.signIn('learner6@green')
  const part = { type: 'recording', uid: crypto.randomUUID(), uri: asUri('no sound'), from: 0, hasMore: true }
  const folder = arrivals(server.settings)
  // The folder may not exist before a first part comes, and may hold parts of earlier tests, so
  // the comparison is with what was there and not with an empty list.
  const before = existsSync(folder) ? readdirSync(folder) : []
  await service('uploads').create(part)
  // The name under which the parts are stored is found by what is new in the folder.
  const [name = ''] = readdirSync(folder).filter((one) => !before.includes(one))
  await expect(service('uploads').create({ ...part, from: 9, hasMore: false })).rejects.toMatchObject({ code: 400 })
  expect(readdirSync(folder)).toEqual(before)

  // Where the system has no such device the full disk can't be imitated, and the test ends here.
  if (!existsSync('/dev/full')) return
  // The same sender and `uid` lead to the same name again, so the next part is written through
  // this link into a device that answers each write with "no space left". Removing the parts takes
  // away the link, not the device.
  symlinkSync('/dev/full', join(folder, name))
  const message = "The server's disk is full."
  await expect(service('uploads').create(part)).rejects.toMatchObject({ code: 400, message })
  expect(readdirSync(folder)).toEqual(before)
})

test('a file is taken for what it is, from whom it concerns', async () => {
  const profileOf = async ({ service, session }: Session): Promise<number> =>
    (await service('user-profile').find({ query: { user_uid: session.user.uid } })).data[0].id
  const [ownProfile, trainersProfile] = [await profileOf(learner), await profileOf(trainer)]
  const picture = asUri(png, 'image/png')

  // Each row has a sender, what is sent and the expected code, where undefined means accepted. A
  // script that calls itself image/png is refused, since the bytes decide and not the stated type.
  // 'toString' stands for names that each object inherits and that must not pass for a known type.
  for (const [sender, body, code] of [
    [learner, { type: 'recording', uri: asUri('no sound at all') }, 400],
    [learner, { type: 'recording', uri: asUri(wav({ bits: 24 })) }, 400],
    [learner, { type: 'recording', uri: picture }, 400],
    [trainer, { type: 'mediaTask', uri: asUri('<script>alert(1)</script>', 'image/png') }, 400],
    [trainer, { type: 'mediaTask', uri: picture }, undefined],
    [learner, { type: 'mediaTask', uri: picture }, 403],
    [learner, { type: 'profile_pic', uri: picture, user_id: ownProfile }, undefined],
    [learner, { type: 'profile_pic', uri: picture, user_id: trainersProfile }, 403],
    [learner, { type: 'toString', uri: picture }, 400],
  ] as const) {
    // The refusal is caught and becomes the answer, so that both outcomes are compared by `code`;
    // an accepted file has an id and no code.
    const answer = await sender
      .service('uploads')
      .create(body)
      .catch((error: { code: number }) => error)
    expect(answer.code, JSON.stringify(body)).toBe(code)
  }
})

test('only own recordings can be removed, and none that waits for the teacher or is a page of a book', async () => {
  const [replaced, waiting, others] = [await record(learner), await record(learner), await record(trainer)]
  // The pending attempt names the recording inside its outcome, and that mention is what must keep
  // the file from being removed.
  const outcome = { isEvaluated: 'pending', userAnswer: [{ ans: waiting }] }
  const { uid: actor, site_uuid } = learner.session.user
  await insertRecord(server.database, tables.user_logs, { verb: 'attemptAssignment', actor, site_uuid, outcome })
  const page = await record(learner)
  const reading = { pagesRecord: [{ visitedOn: [], recordedAudio: page }] }
  await insertRecord(server.database, tables.user_logs, { verb: 'readBook', actor, site_uuid, outcome: reading })

  await learner
    .service('remove-uploaded-file')
    .remove(null, { query: { files: [replaced, waiting, page, others, 'unknown'] } })
  const isThere = (id: string) => existsSync(join(filePlaces(server.settings).uploads, id))
  // Only the first goes. The others stay without making the call fail, and so does the unknown id.
  expect([replaced, waiting, page, others].map(isThere)).toEqual([false, true, true, true])
})

test('words come in the order asked for, and as often', async () => {
  const { ship, sheep } = words
  // The unknown uid drops out, and the one given twice brings its word twice.
  const word_uids = [sheep.uid, ship.uid, 'unknown', sheep.uid]
  const found: WordEntry[] = await learner.service('get-words').find({ query: { word_uids } })
  expect(found.map(({ word_phrase }) => word_phrase)).toEqual(['sheep', 'ship', 'sheep'])
})

test('exercises get their drawings as markup and their sounds as bytes, and nothing from elsewhere', async () => {
  const { service } = learner
  expect(await service('get-svg-content').find({ query: { asset: 'elephant.svg' } })).toMatch(/^<svg [^]*<\/svg>\s*$/)
  const sound = await service('load-audio-for-waves').find({ query: { asset: 'ship.mp3', path: 'words_media' } })
  expect(Buffer.from(sound).length).toBeGreaterThan(1000)

  // Two of these climb out of their folder with '..', and the third asks for a folder that holds
  // no sounds.
  for (const [name, query] of [
    ['get-svg-content', { asset: '../../branding/green-valley.svg' }],
    ['load-audio-for-waves', { asset: '../image/elephant.svg' }],
    ['load-audio-for-waves', { asset: 'elephant.svg', path: 'image' }],
  ] as const) {
    await expect(service(name).find({ query })).rejects.toMatchObject({ code: expect.any(Number) })
  }
})

test('of many files at once no more are kept than the limit allows', async () => {
  const sender = await server.signIn('learner5@green')
  // All 130 are sent before any is answered, so a limit that is read first and raised later would
  // let too many through. `allSettled` waits for the ten refusals too.
  const answers = await Promise.allSettled(Array.from({ length: 130 }, () => record(sender)))
  expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(120)
})

test('one person fills no memory with files that never end, and keeps nobody else from sending', async () => {
  // Each call signs in anew and sends no `uid`, so it begins another file instead of going on with
  // the last.
  const begin = async (username: string) => {
    const { service } = await server.signIn(username)
    return service('uploads').create({ type: 'recording', uri: 'A', from: 0, hasMore: true })
  }
  for (let device = 0; device < 16; device++) await begin('learner3@green')
  await expect(begin('learner3@green')).rejects.toMatchObject({ code: 429 })
  expect(await begin('learner4@green')).toEqual({})

  // Whoever goes on with none of them has room again.
  const folder = arrivals(server.settings)
  // Sets back the time of last change of everything in the folder, as if nobody had sent a part
  // since.
  const age = (minutes: number) => {
    const then = Date.now() / 1000 - 60 * minutes
    for (const name of readdirSync(folder)) utimesSync(join(folder, name), then, then)
  }
  age(2)
  expect(await begin('learner3@green')).toEqual({})
  // Without clearing, the folder would hold more than the sixteen begun above.
  expect(readdirSync(folder).length).toBeLessThan(16)
})

test('what nobody goes on with for a day is removed', () => {
  // Only the intervals are faked. The clock stays real, since the age of a file is measured
  // against it. This must come before `clearArrivals`, or its interval would be a real one.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const stop = clearArrivals(server.settings)
  const folder = arrivals(server.settings)
  const [old, late] = ['old', 'late'].map((name) => join(folder, name)) as [string, string]
  for (const place of [old, late]) writeFileSync(place, '')
  // One hour more than the day that is allowed.
  const yesterday = Date.now() / 1000 - 25 * 60 * 60
  utimesSync(old, yesterday, yesterday)
  vi.advanceTimersByTime(60 * 60_000)
  // Nothing is awaited between the tick and this look, so the interval has to remove the file
  // synchronously.
  expect([old, late].map((place) => existsSync(place))).toEqual([false, true])
  // The interval is a fake one, so it is stopped before the real timers come back.
  stop()
  vi.useRealTimers()
})
