import type { DefRecord } from '@records/school/def-record'
import { setUpDefinitions } from '@records/school/fresh-school'
import { errorCode } from '@/api/refusals'
import { app } from '@/api/server-client'
import { IDENTITY } from '@/api/server-state'
import { storage } from '@/store/storage'

export type Source = 'web' | 'localdevice'

/** Its message says which step was not done; `cause` is what the server answered. */
export class StepFailure extends Error {}

async function step<Answer>(whatDidNotHappen: string, call: Promise<Answer>): Promise<Answer> {
  try {
    return await call
  } catch (cause) {
    throw new StepFailure(whatDidNotHappen, { cause })
  }
}

/** Everything but the copy of the media. After a failure it may be run again from the start. */
export async function setUpSchool(source: Source): Promise<'done' | 'productnotavailable'> {
  const input = await step("Could not read the school's file", app.service('set-up').find())
  const { customerInfo, productInfo, userDefination, userPermissions } = input
  const site_uuid = customerInfo.customer_uuid
  const product = { productId: productInfo.productId, productVersion: productInfo.productVersion }

  const endPoint = await step('Could not reach the server', app.service('get-media-end-point').find())
  if (endPoint !== 'live' && source === 'localdevice') {
    const install = app.service('add-product-data').patch(null, {}, { query: { ...product, type: 'install' } })
    if ((await step('Could not install the product', install)) !== 'done') return 'productnotavailable'
  }
  await step(
    'Could not create the roles and the in-charge',
    app
      .service('add-dynamic-roles-permissions')
      .create({ userDefination, userPermissions, site_uuid, ticket: newTicket() }),
  )
  for (const [keyid, keydata] of Object.entries(setUpDefinitions(input))) {
    const record = { keyid, keydata, site_uuid } as Partial<DefRecord>
    await step(`Could not create the school's record ${keyid}`, app.service('defs').create(record))
  }
  await step('Could not name the school', app.service('files-read').patch(IDENTITY, { customer_uuid: site_uuid }))
  await step(
    'Could not download the product',
    app.service('load-product-json').find({ query: { ...product, init: true, queryFrom: 'task' } }),
  )
  await step("Could not fetch the school's pictures", app.service('get-branding-media').find({ query: { site_uuid } }))
  return 'done'
}

/** By it the server knows the browser that ran the set-up, also after a reload. */
function newTicket(): string {
  const ticket = crypto.getRandomValues(new Uint32Array(8)).join('-')
  storage.set('setUpTicket', ticket)
  return ticket
}

/** The in-charge's credentials, if this browser ran the set-up and nobody has signed in since. */
export async function firstCredentials() {
  const ticket = storage.get('setUpTicket')
  if (!ticket) return undefined
  try {
    return await app.service('set-up').get(ticket)
  } catch (error) {
    if (errorCode(error) !== 401) throw error
    storage.remove('setUpTicket')
    return undefined
  }
}
