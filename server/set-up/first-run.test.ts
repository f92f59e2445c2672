import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setUpDefinitions } from '@records/school/fresh-school'
import { afterAll, beforeAll, expect, test } from 'vitest'
import example from '../../examples/school.json'
import { smallPackage, zipOf } from '../../tests/packages'
import { startTestServer } from '../../tests/server/test-server'
import { sql } from '../database/sql'
import { askHostedServer } from '../hosted/call-hosted-server'
import type { handOverProduct } from '../products/for-schools'
import { readSchoolFile } from '../school/school-file'
import { productsOf } from '../school/school-products'
import { describeServer } from '../start/describe-server'
import { foundSchool } from './found-school'

const school = {
  ...example,
  customerInfo: { ...example.customerInfo, licenceAlias: 'Sunrise', logo: 'blue-harbour.svg' },
  productInfo: { productId: 'animals', productName: 'Animals', productVersion: '1.0' },
  userPermissions: { Incharge: ['course', 'lendBooks'] },
  siteKey: 'the key of the sunrise school',
  partnerInfo: { app_key: 'partner key', app_token: 'partner token', is_active: true },
}
const site_uuid = school.customerInfo.customer_uuid

type Server = Awaited<ReturnType<typeof startTestServer>>
let hosted: Server
let own: Server
let firstPasswords: Record<string, string>
const writeSchool = ({ settings }: Server, file: object) => writeFile(settings.schoolFile, JSON.stringify(file))

beforeAll(async () => {
  hosted = await startTestServer({ hosted: true })
  own = await startTestServer({ demo: false, hostedServerUrl: hosted.address })
  await mkdir(hosted.settings.productFolder)
  await writeFile(join(hosted.settings.productFolder, 'animals.zip'), zipOf(smallPackage('1.0', ['cow', 'hen'])))
  await writeSchool(hosted, school)
  firstPasswords = await foundSchool(hosted, await readSchoolFile(hosted.settings))
})
afterAll(() => Promise.all([own.close(), hosted.close()]))

/** The calls of the welcome screen, up to the product. */
async function runSetUp(ticket: string) {
  const { service } = own.connect()
  const input = await service('set-up').find()
  const { customer_uuid } = input.customerInfo
  expect(JSON.stringify(input)).not.toMatch(/key of|partner/)
  await service('add-dynamic-roles-permissions').create({ site_uuid: customer_uuid, ticket })
  for (const [keyid, keydata] of Object.entries(setUpDefinitions(input))) {
    await service('defs').create({ site_uuid: customer_uuid, keyid, keydata })
  }
  await service('files-read').patch('./../../../.whoami', { customer_uuid })
  await service('load-product-json').find({ query: { ...input.productInfo, init: true } })
}

test('a set-up that broke off is repeated, and ends with the records that the hosted server has', async () => {
  const { service } = own.connect()
  const [first, second] = ['1'.repeat(32), '2'.repeat(32)]
  await expect(service('set-up').find()).rejects.toThrow("The school's file school.json is missing.")

  await writeSchool(own, { ...school, customerInfo: { ...school.customerInfo, customer_uuid: 'mistyped' } })
  await expect(runSetUp(first)).rejects.toThrow("does not know this school's key")
  await expect(service('get-branding-media').find()).rejects.toThrow('The steps before this one are not done.')
  await writeSchool(own, school)
  await runSetUp(first)
  await runSetUp(second)
  expect(await describeServer(own)).toBeUndefined()
  await service('get-branding-media').find()
  await expect(runSetUp(first)).rejects.toMatchObject({ code: 401 })
  await service('load-media-from-live').find()
  await expect(service('load-media-from-live').find()).rejects.toMatchObject({ code: 401 })
  expect(await (await fetch(`${own.address}/media/audio/hen calls.mp3`)).text()).toBe('hen 1.0')
  expect((await fetch(`${own.address}/branding_media/blue-harbour.svg`, { method: 'HEAD' })).status).toBe(200)

  const seeds = ({ database }: Server, where = sql`TRUE`) =>
    database.rows(sql`
      SELECT uid, name FROM (
        SELECT site_uuid, uid, title AS name FROM roles UNION ALL SELECT site_uuid, uid, title FROM permissions UNION ALL
        SELECT site_uuid, uid, username FROM users UNION ALL SELECT site_uuid, uid, keyid FROM defs) AS seeds
      WHERE ${where} AND name NOT IN ('product', 'admin@sunrise') ORDER BY uid`)
  expect(await seeds(own)).toEqual(await seeds(hosted, sql`site_uuid = ${site_uuid}`))

  await expect(service('set-up').get(first)).rejects.toMatchObject({ code: 401 })
  const { username, password } = await service('set-up').get(second)
  expect((await own.signIn(username, password)).session.userPermission).toEqual(['course'])
  await expect(service('set-up').get(second)).rejects.toMatchObject({ code: 401 })

  // From now on a page comes with it, and with no secrets.
  const described = await describeServer(own)
  expect(described).toMatchObject({ role: 'LOCAL', school: { uuid: site_uuid, customer: { licenceAlias: 'SUNRISE' } } })
  expect(JSON.stringify(described)).not.toMatch(/key of|partner /)
  await own.database.rows(sql`UPDATE media SET status = FALSE WHERE file = 'hen calls.mp3'`)
  expect(await describeServer(own)).toBeUndefined()
})

test("a school's key opens its own products on the hosted server, and no others", async () => {
  const ask = (productId: string) =>
    askHostedServer<typeof handOverProduct>({ ...hosted.settings, hostedServerUrl: hosted.address }, 'product', {
      productId,
    })
  expect(await ask('animals')).toMatchObject({ assets: { length: 2 }, media: { length: 2 } })
  expect(await ask('first-steps-in-english')).toBeNull()

  const { site_uuid: green } = (await hosted.signIn('admin@green')).session.user
  await writeSchool(hosted, { ...school, customerInfo: { ...school.customerInfo, customer_uuid: green } })
  await expect(ask('first-steps-in-english')).rejects.toThrow("does not know this school's key")
})

test('a school that is there takes a newer product from its file, and no older one', async () => {
  const again = async (productVersion: string) => {
    const productInfo = { ...school.productInfo, productVersion }
    await writeSchool(hosted, { ...school, productInfo })
    await foundSchool(hosted, await readSchoolFile(hosted.settings))
    return productsOf(hosted.database, site_uuid)
  }
  await expect(again('1.1')).rejects.toThrow('holds no package of animals 1.1')
  await writeFile(join(hosted.settings.productFolder, 'new.zip'), zipOf(smallPackage('1.1', ['cow', 'owl'])))
  expect(await again('1.1')).toMatchObject([{ productVersion: '1.1' }])
  expect(await (await fetch(`${hosted.address}/media/audio/owl calls.mp3`)).text()).toBe('owl 1.1')
  expect(await again('1.0')).toMatchObject([{ productVersion: '1.1' }])
})

test("the hosted server's Admin sees every school, an in-charge only his own", async () => {
  const names = async (username: string) => {
    const { data } = await (await hosted.signIn(username, firstPasswords[username])).service('site-config').find()
    return data.map(({ site_name }: { site_name: string }) => site_name)
  }
  expect(await names('admin@sunrise')).toHaveLength(4)
  expect(await names('hode@sunrise')).toEqual(['Sunrise Public School'])
})

test('of two who found a school at once, one gets its passwords, and the other none', async () => {
  const customerInfo = { ...school.customerInfo, customer_uuid: crypto.randomUUID(), licenceAlias: 'SUNSET' }
  const foundings = await Promise.allSettled([1, 2].map(() => foundSchool(hosted, { ...school, customerInfo })))
  expect(foundings).toContainEqual(
    expect.objectContaining({ reason: new Error('Somebody else has just founded SUNSET.') }),
  )
  const passwords = foundings.flatMap((end) => (end.status === 'fulfilled' ? Object.entries(end.value) : []))
  for (const [username, password] of passwords) await hosted.signIn(username, password)
  expect(passwords).toHaveLength(2)
})
