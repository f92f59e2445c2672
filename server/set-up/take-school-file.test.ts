import { readFile, writeFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import type { Customer } from '@records/school/site-config'
import { startTestServer } from '../../tests/server/test-server'
import { greenValley } from '../demo/green-valley'
import { withOwnSiteConfig } from '../sync/merge'
import { takeSchoolFile } from './take-school-file'

type SyncData = Customer['syncData']

test('who a school is, and whether it synchronises, is said by its file alone, also after the set-up', async () => {
  const school = await startTestServer()
  const incharge = await school.signIn('incharge@green')
  const example = JSON.parse(await readFile('examples/school.json', 'utf8'))
  const atSchoolOnly = { isSync: 1, isWebLogin: 0 }

  async function afterStartWith(syncData: SyncData, text = JSON.stringify) {
    const customerInfo = { ...example.customerInfo, customer_uuid: greenValley.uuid, syncData }
    await writeFile(school.settings.schoolFile, text({ ...example, customerInfo }))
    await takeSchoolFile(school)
    return stored('site_config')
  }
  const stored = async (keyid: string) => (await incharge.service('defs').find({ query: { keyid } })).data[0]

  const renamed = await afterStartWith(atSchoolOnly)
  const { customerName, address } = example.customerInfo
  expect(renamed.keydata).toMatchObject({
    schoolName: customerName,
    customer: { customerName, address, logo: greenValley.logo, syncData: atSchoolOnly },
  })
  expect((await stored('class_hierarchy')).keydata.children[0].value).toBe(customerName)
  expect(await afterStartWith(undefined)).toEqual(renamed)
  const ours = await afterStartWith({ isSync: 0 }, () => '{')
  expect(ours.keydata.customer.syncData).toEqual(atSchoolOnly)

  const arriving = (syncData: SyncData) => ({
    ...ours,
    keydata: { ...ours.keydata, schoolName: 'Greener Valley', customer: { ...ours.keydata.customer, syncData } },
  })
  const unsaid = arriving(undefined)
  expect(withOwnSiteConfig(unsaid, ours)).toEqual(arriving(atSchoolOnly))
  expect(withOwnSiteConfig(arriving(atSchoolOnly), unsaid)).toEqual(unsaid)
  await school.close()
})
