import { readFile, writeFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import type { Customer } from '@records/school/site-config'
import { startTestServer } from '../../tests/server/test-server'
import { greenValley } from '../demo/green-valley'
import { withOwnSiteConfig } from '../sync/merge'
import { takeSyncData } from './take-school-file'

type SyncData = Customer['syncData']

test('whether a school synchronises is said by its file alone, also after the set-up', async () => {
  const school = await startTestServer()
  const incharge = await school.signIn('incharge@green')
  const example = JSON.parse(await readFile('examples/school.json', 'utf8'))
  const atSchoolOnly = { isSync: 1, isWebLogin: 0 }

  async function afterStartWith(syncData: SyncData, text = JSON.stringify) {
    const customerInfo = { ...example.customerInfo, customer_uuid: greenValley.uuid, syncData }
    await writeFile(school.settings.schoolFile, text({ ...example, customerInfo }))
    await takeSyncData(school)
    return (await incharge.service('defs').find({ query: { keyid: 'site_config' } })).data[0]
  }
  expect((await afterStartWith(atSchoolOnly)).keydata.customer).toMatchObject({
    customerName: greenValley.name,
    syncData: atSchoolOnly,
  })
  expect((await afterStartWith(undefined)).keydata.customer.syncData).toEqual(atSchoolOnly)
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
