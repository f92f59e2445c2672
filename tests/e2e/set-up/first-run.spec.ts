/*
 * Checks how a server without a school becomes one, first from a package on its own disk, then by
 * download from a hosted server. The download runs through `slowLine`, a proxy that lets a set
 * number of media files pass and stalls on the rest, so that a test can stop the copying at a
 * known point. After a kill or a cut the test compares folders with `filesIn` or reads the
 * progress on the page, and then resumes. Whatever a test starts goes into `toStop`, which is
 * emptied after each test.
 */
import { once } from 'node:events'
import { readdir, readFile } from 'node:fs/promises'
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join, relative } from 'node:path'
import { expect, test } from '@playwright/test'
import { smallPackage, zipOf } from '../../packages'
import { accessibilityFaults } from '../accessibility'
import { signedInCalls } from '../site-calls'
import { startSiteServer } from '../site-server'
import { command, packageIn, SERVER, signInAs, signInFromCard, updateProduct, writeSchoolFile } from './new-school'

test.skip(({ isMobile }) => isMobile, 'Each of these starts servers of its own')
test.describe.configure({ timeout: 240_000 })
test.use({ actionTimeout: 30_000 })

const toStop: (() => unknown)[] = []
// `splice(0)` empties the list while handing over its entries, so the next test does not stop the
// same things again.
test.afterEach(() => Promise.all(toStop.splice(0).map((stop) => stop())))

test('an empty server becomes a school from a local package, and its in-charge plays a lesson', async ({ page }) => {
  const { address, dataFolder, stop } = await startSiteServer(SERVER, { DEMO: 'no' })
  toStop.push(stop)
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()

  // Until the school is set up, every one of these addresses leads to the welcome page, even one
  // that does not exist.
  for (const path of ['', 'dashboard', 'privacypolicy', 'no/such/page']) {
    await page.goto(`${address}/#/${path}`)
    await page.waitForURL('**/#/welcome')
  }
  await expect(page.getByRole('alert')).toContainText('school.json is missing')
  await writeSchoolFile(dataFolder)
  await press('Try again')

  // Nothing is chosen yet, and `Verify` then tries the download, which fails because this server
  // was given no HOSTED_SERVER_URL.
  await press('Verify')
  await expect(page.getByRole('alert')).toContainText(/Could not download the product.*HOSTED_SERVER_URL/)
  await page.reload()
  await page.getByRole('radio', { name: 'Product setup from local device' }).click()
  await press('Verify')
  await expect(page.getByText('Full product is not there')).toBeVisible()
  await command({ DATA_FOLDER: dataFolder }, 'demo-package')
  await press('Verify')
  await expect(page.getByRole('heading', { name: 'Verified' })).toBeVisible({ timeout: 60_000 })
  // The finished state must come from the server, so it has to be there again after a reload.
  await page.reload()
  await expect(page.getByText('100 %')).toBeVisible()
  expect(await accessibilityFaults(page)).toEqual([])
  const password = await signInFromCard(page)

  const incharge = await signedInCalls(address, 'hode@sunrise', password)
  toStop.push(incharge.close)
  // Sorting by `keyid` gives the joined string a fixed order. It must match as a whole, so one
  // definition more or less fails too.
  const { data } = await incharge.call('find', 'defs', { $sort: { keyid: 1 } })
  expect(data.map(({ keyid }) => keyid).join(' ')).toBe(
    'academicTerm class_hierarchy enumeration permissionSet product site_config status',
  )

  // The wait begins before the presses that lead to the sound. Started after them, it could miss a
  // response that had already come.
  const sound = page.waitForResponse('**/media/audio/which-animal-can-fly.mp3')
  for (const name of [/^Course/, 'First words', 'Words and pictures', 'Animals and food']) await press(name)
  await page.getByRole('region', { name: 'Question' }).getByRole('button', { name: 'Sound' }).click()
  expect((await sound).headers()['content-type']).toBe('audio/mpeg')
  await expect(page.getByRole('radio', { name: 'the parrot' })).toBeVisible()

  // With no classes yet, both the product page and the list of learners must say so. The hierarchy
  // is then created with what the setup page proposes, and III-B shows that it has arrived.
  await page.goto(`${address}/#/assignProduct`)
  await press('First Steps in English')
  await expect(page.getByText('Please, first create school hierarchy')).toBeVisible()
  await page.goto(`${address}/#/userslist`)
  await press('Learner')
  await expect(page.getByText('The school has no classes yet.')).toBeVisible()
  await page.getByRole('link', { name: 'School Setup' }).click()
  await page.waitForURL('**/#/school-setup')
  await expect(page.getByText('Roman Numerals')).toBeVisible()
  // The anchors matter: a plain string would match any button with these letters somewhere in its
  // name.
  for (const name of [/^Go$/, /^Save$/, 'Generate Passcodes']) await press(name)
  await page.waitForURL('**/#/schoolManagment')
  await page.goto(`${address}/#/assignProduct`)
  await press('First Steps in English')
  await expect(page.getByText('III-B')).toBeVisible()

  await page.goto(`${address}/#/`)
  await expect(page.getByLabel('User Name')).toBeVisible()
  await page.goto(`${address}/#/welcome`)
  await page.waitForURL('**/#/')
  // Signing out leaves the connection open without a user. The calls below are therefore those of
  // a stranger, who may no longer set anything up.
  await incharge.call('remove', 'authentication', null)
  await expect(incharge.call('find', 'set-up', {})).rejects.toThrow('set up already')
  await expect(incharge.call('create', 'defs', { keyid: 'status', keydata: {} })).rejects.toThrow('set up already')
})

/** The line to the hosted server. After `files` more media files it stalls in the middle of each. */
async function slowLine(hosted: string) {
  const line = { files: Infinity, address: '' }
  const proxy = createServer((asked, answer) => {
    const { method, headers, url = '' } = asked
    // Only media requests are counted, because `&&` skips the decrement for other addresses. With
    // `files` at 1 the first one passes and leaves 0, the second stalls and leaves -1. A negative
    // count thus tells that a stalled request has arrived.
    const stalls = url.startsWith('/media/') && line.files-- <= 0
    const passOn = request(hosted + url, { method, headers }, (reply) => {
      answer.writeHead(reply.statusCode ?? 502, reply.headers)
      // The receiver gets the headers and one byte, and the answer is left open, so the file looks
      // begun and does not end.
      if (stalls) reply.once('data', (piece: Buffer) => answer.write(piece.subarray(0, 1)))
      else reply.pipe(answer)
    })
    asked.pipe(passOn)
  }).listen(0, '127.0.0.1')
  await once(proxy, 'listening')
  // Closing alone would wait for the stalled answers, which do not end by themselves, so their
  // connections are dropped as well.
  toStop.push(() => proxy.close().closeAllConnections())
  line.address = `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`
  // `Object.assign` returns `line` itself. A copy would not do, since the proxy reads the `files`
  // that the tests set later.
  return Object.assign(line, { cut: () => proxy.closeAllConnections() })
}

/**
 * Maps each path, relative to the folder, to its content in base64. Two folders in different
 * places can so be compared by names and bytes at once.
 */
async function filesIn(folder: string) {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const files = entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name))
  return new Map(
    await Promise.all(files.map(async (file) => [relative(folder, file), await readFile(file, 'base64')] as const)),
  )
}

test('a download from the hosted server outlives a power cut, and so does a later update', async ({
  page,
  browser,
}) => {
  let founded = ''
  const hosted = await startSiteServer(SERVER, { SITE_ROLE: 'hosted', DEMO: 'no' }, async (settings) => {
    await writeSchoolFile(settings.DATA_FOLDER)
    await command(settings, 'demo-package')
    founded = await command(settings, 'found-school')
  })
  toStop.push(hosted.stop)
  const line = await slowLine(hosted.address)
  const own = await startSiteServer(SERVER, { DEMO: 'no', HOSTED_SERVER_URL: line.address }, ({ DATA_FOLDER }) =>
    writeSchoolFile(DATA_FOLDER),
  )
  toStop.push(own.stop)
  const media = await filesIn(join(packageIn(hosted.dataFolder), 'media'))
  const resume = page.getByRole('button', { name: 'Resume' })

  // Half of the files pass, rounded up: of 7, four arrive and the fifth stalls.
  line.files = Math.ceil(media.size / 2)
  await page.goto(own.address)
  await expect(page.getByText('0 %', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Verify' }).click()
  await expect(page.getByText('50 %')).toBeVisible({ timeout: 60_000 })
  // The last of them may still be under way, and would be fetched again.
  await expect(async () => {
    // Names beginning with `.arriving` belong to files still under way and do not count as
    // received.
    const names = [...(await filesIn(join(own.dataFolder, 'media'))).keys()]
    expect(names.filter((name) => !name.startsWith('.arriving'))).toHaveLength(Math.ceil(media.size / 2))
  }).toPass()
  // The page is elsewhere while the server dies, so the 50 % below comes from the restarted server
  // and not from an old screen.
  await page.goto('about:blank')
  await own.killAndRestart()
  await page.goto(own.address)
  await expect(page.getByText('50 %')).toBeVisible()
  // What has come is not fetched again.
  line.files = Math.floor(media.size / 2)
  // The allowance is exactly what is missing: of 7 files, four came before the kill and three may
  // pass now. If one were fetched twice, the last would stall and the card would not appear.
  await resume.click()
  const password = await signInFromCard(page)
  // Equal maps also mean that no `.arriving` file is left behind.
  expect(await filesIn(join(own.dataFolder, 'media'))).toEqual(media)

  await updateProduct(page, 'Live')
  await expect(page.getByText('Product is already up-to-date')).toBeVisible()
  const admin = await signedInCalls(
    hosted.address,
    'admin@sunrise',
    /admin@sunrise +Password: (\S+)/.exec(founded)?.[1],
  )
  // The third argument ties this package to the product that is already installed, so it counts as
  // its version 2.0.
  const zip = zipOf(smallPackage('2.0', ['cow', 'hen'], 'first-steps-in-english'))
  await admin.call('create', 'uploads', { uri: `data:application/zip;base64,${zip.toString('base64')}` })
  admin.close()
  line.files = 1
  await updateProduct(page, 'Live')
  const progress = page.getByRole('dialog', { name: 'Copying Media in progress' })
  await expect(progress).toContainText('99 %')
  // The cut has to hit a file in the middle. A count below zero shows that the stalled request is
  // under way.
  await expect.poll(() => line.files).toBeLessThan(0)
  line.cut()
  await expect(progress).toContainText('The hosted server cannot be reached.')
  await progress.getByRole('button', { name: 'Close' }).click()
  // The new version is in use although its media are incomplete, and that is why the next visitor
  // is offered `Resume`.
  await expect(page.getByText('Ver: 2.0')).toBeVisible()

  line.files = Infinity
  // `browser.newPage` opens a context of its own, so this visitor is not signed in. Resuming must
  // not show a password, and the one from the first set-up must still be valid.
  const visitor = await browser.newPage()
  await visitor.goto(own.address)
  await visitor.getByRole('button', { name: 'Resume' }).click()
  await expect(visitor.getByRole('heading', { name: 'Verified' })).toBeVisible()
  await expect(visitor.getByText('Password')).toHaveCount(0)
  await visitor.getByRole('button', { name: 'GOT IT' }).click()
  await signInAs(visitor, 'hode@sunrise', password)
  await visitor.close()
})
