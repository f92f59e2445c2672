/*
 * Installs small packages on one test server, mostly through its services, and checks the tables,
 * the folders and the files served. The tests share that server and build on one another:
 * `beforeAll` installs 1.9, the update raises it to 1.10 and leaves `new.zip` in the product
 * folder, and later tests need that .zip and the cow of 1.10. Their order therefore matters, and a
 * later one may fail when run alone.
 */
import { mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type Files, smallPackage, zipOf } from '../../tests/packages'
import { startTestServer, type TestClient } from '../../tests/server/test-server'
import { openDatabase } from '../database/connection'
import { sql } from '../database/sql'
import { copyMissingMedia } from './copy-media'
import { installPackage } from './install'
import { readPackage } from './read-package'

let server: Awaited<ReturnType<typeof startTestServer>>
let incharge: TestClient

const upload = (zip: Buffer) =>
  incharge.service('uploads').create({ uri: `data:application/zip;base64,${zip.toString('base64')}` })
const products = async () =>
  (await incharge.service('defs').find({ query: { keyid: 'site_config' } })).data[0].keydata.products
const classesOfProducts = async () =>
  (await incharge.service('defs').find({ query: { keyid: 'product_to_class' } })).data[0].keydata
/**
 * The text of a sound names its animal and version, such as "cow 1.10", so it shows which package
 * the file came from.
 */
const sound = async (animal: string) => (await fetch(`${server.address}/media/audio/${animal} calls.mp3`)).text()

beforeAll(async () => {
  server = await startTestServer()
  incharge = await server.signIn('incharge@green')
  await upload(zipOf(smallPackage('1.9', ['cow', 'hen'])))
})
afterAll(() => server.close())

/**
 * Newer than the installed 1.9, so that a refusal comes from the flaw in a row and not from the
 * version.
 */
const next = smallPackage('3.0', ['cow', 'goat'])
const without = (name: string) => Object.fromEntries(Object.entries(next).filter(([path]) => path !== name))
/**
 * Overwrites one byte in place. The length stays the same, so the checksum has to reveal it.
 */
const withByteChanged = (zip: Buffer) => zip.fill('X', zip.indexOf('goat 3.0'), zip.indexOf('goat 3.0') + 1)

// Each row pairs part of the expected message with a package. The name of 90 Hindi letters has
// only 94 characters but 90 * 3 + 4 = 274 bytes, more than the 255 allowed. `next` holds no hen,
// so the row with `hen calls.mp3/1.mp3` collides with the file that 1.9 has installed.
test.each<[string, Files | Buffer]>([
  ['package.zip is damaged, or no .zip file.', zipOf(next).subarray(0, 900)],
  ['media/audio/goat calls.mp3 is damaged.', withByteChanged(zipOf(next))],
  ['media/../../school.json lies outside the package.', { ...next, 'media/../../school.json': '{}' }],
  ['/etc/motd lies outside the package.', { ...next, '/etc/motd': 'Hello' }],
  ['media/audio/key.mp3 is a link', { ...next, 'media/audio/key.mp3': { link: '../../school.json' } }],
  ['media/userUploadedData/a does not lie in a folder of media', { ...next, 'media/userUploadedData/a': 'Hello' }],
  ['ख.mp3 has a name that is too long', { ...next, [`media/audio/${'ख'.repeat(90)}.mp3`]: 'Hello' }],
  ['media/audio/owl cannot be a file', { ...next, 'media/audio/owl': 'Hello', 'media/audio/owl/1.mp3': 'Hello' }],
  ['media/words_media/audio cannot be a file', { ...next, 'media/words_media/audio': 'Hello' }],
  ['cannot lie in media/audio/hen calls.mp3', { ...next, 'media/audio/hen calls.mp3/1.mp3': 'Hello' }],
  ['course.json is missing.', without('course.json')],
  ['words.json is not valid JSON: see line 1.', { ...next, 'words.json': '[{' }],
  ["assets.json/0 must have required property 'asset_name'", { ...next, 'assets.json': '[{"asset_uid": "cow"}]' }],
  ['course.json names the asset cow, which assets.json lacks.', { ...next, 'assets.json': '[]' }],
  ['product.json names version 1.2, and 1.9 is installed already.', smallPackage('1.2', ['cow'])],
])('a bad package changes nothing: %s', async (sentence, sent) => {
  // Row count and latest change over four tables, with the listings of two folders: a record
  // written or a file left behind by a refused package would show.
  const state = () =>
    Promise.all([
      server.database.rows(sql`
        SELECT count(*), max("updatedAt") FROM (
          SELECT "updatedAt" FROM products UNION ALL SELECT "updatedAt" FROM assets UNION ALL
          SELECT "updatedAt" FROM media UNION ALL SELECT "updatedAt" FROM defs) AS changes`),
      ...['media', 'uploaded-packages'].map((name) =>
        readdir(join(server.settings.dataFolder, name), { recursive: true }),
      ),
    ])
  const before = await state()
  // A buffer goes out as it is, since its damage is in the .zip itself; the other rows are packed
  // first.
  await expect(upload(Buffer.isBuffer(sent) ? sent : zipOf(sent))).rejects.toThrow(sentence)
  expect(await state()).toEqual(before)
})

test('a package whose sender asks again is installed once', async () => {
  const uri = `data:application/zip;base64,${zipOf(smallPackage('1.9', ['cow', 'hen'])).toString('base64')}`
  // The first request carries the whole text but announces more, so the closing request, with
  // `from` at the end of the text, can be repeated on its own.
  const start = { uid: crypto.randomUUID(), uri, from: 0, hasMore: true }
  const end = { ...start, uri: '', from: uri.length, hasMore: false }
  const ask = (sender: TestClient) => sender.service('uploads').create(end)
  await incharge.service('uploads').create(start)
  const sameOnNextLine = await server.signIn('incharge@green')
  // Two clients of the same user send the closing request at the same time, and both must get the
  // id of one installation.
  const answers = await Promise.all([ask(incharge), ask(sameOnNextLine)])
  const changed = () => server.database.rows(sql`SELECT max(changed_at::text), max("updatedAt") FROM defs`)
  const before = await changed()
  // This third request comes when all is done: it has to answer the same id and leave `defs`
  // untouched.
  answers.push(await ask(incharge))
  expect(new Set(answers.map(({ id }) => id)).size).toBe(1)
  expect(await changed()).toEqual(before)
})

const update = () =>
  incharge.service('add-product-data').patch(null, {}, { query: { productId: 'animals', type: 'update' } })

test('an update takes the newest package of the local folder, changes one product and keeps what was there', async () => {
  const { productFolder } = server.settings
  // The product from `beforeAll` stands last in the list; those before it must come through the
  // update unchanged.
  const others = (await products()).slice(0, -1)
  // The product folder does not exist yet, which counts as an empty one.
  expect(await update()).toBe('productnotavailable')

  await mkdir(productFolder)
  await writeFile(join(productFolder, 'old.zip'), zipOf(smallPackage('1.9', ['cow', 'hen'])))
  await writeFile(join(productFolder, 'new.zip'), 'Half of a download')
  // The unreadable .zip might hold the newest version, so the update fails instead of settling for
  // `old.zip`.
  await expect(update()).rejects.toThrow('new.zip is damaged')

  // Packed with its folder around it, so each path starts with `animals/`, which the reader has to
  // cut off.
  const inFolder = Object.entries(smallPackage('1.10', ['cow', 'goat'])).map(([path, file]) => [
    `animals/${path}`,
    file,
  ])
  const zip = zipOf(Object.fromEntries(inFolder))
  await writeFile(join(productFolder, 'new.zip'), zip)
  // Version 1.10 beats 1.9 because 10 is more than 9; compared as plain text it would lose.
  expect(await update()).toBe('done_1.10')

  // The stick is pulled out, and put back.
  await rm(join(productFolder, 'new.zip'))
  // The update is done, but its media are still to be copied from the .zip. With that gone the
  // copying is refused; once it is back, the next request completes it.
  await expect(incharge.service('add-product-data').find()).rejects.toThrow('new.zip is no longer where it was.')
  await writeFile(join(productFolder, 'new.zip'), zip)
  await server.connect().service('load-media-from-live').find()

  // The new package has no hen, so the sound and the exercise of 1.9 must remain.
  expect(await Promise.all(['cow', 'hen', 'goat'].map(sound))).toEqual(['cow 1.10', 'hen 1.9', 'goat 1.10'])
  const assets = await incharge.service('assets').find({ query: { asset_uid: ['cow', 'hen'] } })
  expect(assets.data).toMatchObject([{ asset_name: 'The cow of 1.10' }, { asset_name: 'The hen of 1.9' }])
  expect(await products()).toEqual([
    ...others,
    expect.objectContaining({ version: '1.10', description: 'On the farm' }),
  ])
  const [{ assignedClass }, _second, animals] = await classesOfProducts()
  expect(animals, 'as all classes have the others').toMatchObject({ productVersion: '1.10', assignedClass })
  // The newest version in the folder is now the installed one, so nothing is left to do.
  expect(await update()).toBe('productuptodate')
})

test('a school whose media never came gets in without the hosted server', async () => {
  const { database, settings } = server
  // Deletes the file and sets its row back to waiting for the hosted server, although `new.zip` in
  // the product folder still holds the sound.
  async function lose() {
    await rm(join(settings.dataFolder, 'media/audio/goat calls.mp3'))
    await database.rows(sql`UPDATE media SET status = false, origin = 'hosted server' WHERE file = 'goat calls.mp3'`)
  }
  const isMissing = () => database.rows(sql`SELECT kind, file FROM media WHERE NOT status`)

  await lose()
  await mkdir(join(settings.dataFolder, 'media/audio/owl'))
  // Three rows that no disk can hold: a name of 270 bytes, a file where the folder `owl` stands,
  // and a file below `cow calls.mp3`, itself a file. They must not keep the goat from being
  // copied, nor be left waiting.
  await database.rows(sql`
    INSERT INTO media (kind, file, sha256, origin, status) VALUES
      ('audio', ${'ख'.repeat(90)}, '', 'lost.zip', false), ('audio', 'owl', '', 'lost.zip', false),
      ('audio/cow calls.mp3', '1.mp3', '', 'lost.zip', false)`)
  await server.connect().service('load-media-from-live').find()
  expect([await isMissing(), await sound('goat')]).toEqual([[], 'goat 1.10'])

  await lose()
  // Version 1.10 is installed already, yet the answer is not `productuptodate` as before, because
  // a sound is missing.
  expect(await update()).toBe('done_1.10')
  await incharge.service('add-product-data').find()
  expect([await isMissing(), await sound('goat')]).toEqual([[], 'goat 1.10'])
})

// Skipped unless `DATABASE_URL` is set. A second connection with the same settings plays the other
// process, so both copy into the same folder.
test.runIf(process.env.DATABASE_URL)('two processes that copy a film at once both end with it', async () => {
  const [film, folder] = [Buffer.alloc(50_000_000), join(server.settings.productFolder, 'films')]
  const files = { ...smallPackage('1.0', ['film'], 'films'), 'media/video/film.mp4': film }
  for (const [path, content] of Object.entries(files)) {
    await mkdir(dirname(join(folder, path)), { recursive: true })
    await writeFile(join(folder, path), content as string | Buffer)
  }
  await installPackage(server, await readPackage(folder))

  const database = await openDatabase(server.settings)
  await Promise.all([server, { ...server, database }].map(copyMissingMedia))
  await database.close()
  const { headers } = await fetch(`${server.address}/media/video/film.mp4`, { method: 'HEAD' })
  // The full length shows that neither copy left a shortened film behind.
  expect(headers.get('Content-Length')).toBe(String(film.length))
})

test('what a package names, and neither it nor the server has, is listed by exercise', async () => {
  // The name serves as the uid too, which is how `A page` can refer to `Owls`.
  const asset = (asset_name: string, asset_type_alias: string, epage: object) => ({
    asset_uid: asset_name,
    asset_name,
    content: { content: { info: { asset_type_alias }, epage } },
  })
  // The package holds `owl calls.mp3` with a small letter, so this name counts as missing: case
  // matters.
  const media = { audio: 'Owl calls.mp3', image: 'owl.svg', video: '' }
  // The sound of the cow is not in this package but on the server, so it is not reported. `My cow`
  // takes the uid `cow` and thereby replaces an installed exercise.
  const assets = [
    asset('Owls', 'MC', { instruction: { text: 'Hear <img src="moon.svg">', media } }),
    asset('Cows', 'AVP', { options: { content: [{ media: { audio: 'cow calls.mp3' }, words: ['w1', 'w2'] }] } }),
    asset('Words', 'WORD', { options: { content: ['w3', 'w1'] } }),
    asset('A page', 'GRP', { options: { content: [{ value: 'Owls' }, { value: 'Hens' }] } }),
    { ...asset('My cow', 'MCQ', {}), asset_uid: 'cow' },
    asset('Texts', 'JW', { options: { words: ['two', 'texts'] } }),
  ]
  const sense = { pos: 'noun', phoneme: '', cefr_level: 'A1', items: [] }
  // Files of a word are sought below `words_media`: the picture of the hen is packed there, the
  // sound of the owl is not.
  const word = {
    uid: 'w1',
    word_phrase: 'owl',
    content: [{ ...sense, media: { audio: 'owl.mp3', image: 'hen.svg' } }],
  }
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  await upload(
    zipOf({
      ...smallPackage('1.0', [], 'owls'),
      'course.json': JSON.stringify({ data: [{ id: 'c', value: 'Owls', isClass: false, data: [] }] }),
      'assets.json': JSON.stringify(assets),
      'words.json': JSON.stringify([word]),
      'media/audio/owl calls.mp3': 'Hoo',
      'media/image/owl.svg': '<svg/>',
      'media/words_media/image/hen.svg': '<svg/>',
    }),
  )
  // The replaced exercise is announced before the missing contents. Within `Owls` the picture
  // precedes the sound because the text stands before `media` in the record.
  expect(warn.mock.calls).toEqual([
    ['Animals 1.0 replaces exercises of other products:\n  The cow of 1.10 (Animals)'],
    [
      [
        'Animals 1.0 names what neither it nor this server has:',
        '  Owls: media/image/moon.svg, media/audio/Owl calls.mp3',
        '  Cows: the word w2',
        '  Words: the word w3',
        '  A page: the exercise Hens',
        '  My cow: the code MCQ',
        '  owl: media/words_media/audio/owl.mp3',
      ].join('\n'),
    ],
  ])
  warn.mockRestore()
})
