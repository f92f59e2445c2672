import { BadRequest, NotAuthenticated } from '@feathersjs/errors'
import type { Id } from '@feathersjs/feathers'
import { type KeyId, keydataOf } from '@records/school/def-record'
import { type SetUpInput, setUpDefinitions } from '@records/school/fresh-school'
import type { OpenCall } from '../access/caller'
import type { Values } from '../access/record-service'
import { digestOf, isDigest } from '../access/secrets/keys'
import type { SiteServer } from '../access/site-server'
import { checkValue } from '../database/records'
import { column, sql } from '../database/sql'
import { findInstalled } from '../products/install'
import { createRoles } from '../school/first-roles'
import { readSchoolFile } from '../school/school-file'
import { countAsSeeds, startingTables } from '../school/seeds'
import { duringSetUp, keepSetUp, readSetUp } from '../school/set-up-window'
import { storeDefinitions } from '../school/stored-definitions'
import { fetchBranding } from './branding-pictures'
import { passwordOfTicket, provideAccount, userNameOf } from './first-accounts'
import { storeSiteConfig } from './take-school-file'

// The steps of a school's first set-up, which src/signin/set-up/set-up-steps.ts takes one after the other. Each can be
// repeated until the last one has answered.

const firstPassword = ({ settings, tokenSecret }: SiteServer, ticket: string) =>
  settings.inchargePassword || passwordOfTicket(tokenSecret, ticket)

export const setUp = (site: SiteServer) => ({
  /** What set-up starts from. The keys stay here. */
  async find(call: OpenCall): Promise<SetUpInput> {
    const { customerInfo, productInfo, userDefination, userPermissions } = await duringSetUp(site, call)
    return { customerInfo, productInfo, userDefination, userPermissions }
  },

  /** The in-charge's credentials, for the browser that ran the set-up and until somebody has signed in. */
  async get(ticket: Id) {
    if (!isDigest((await readSetUp(site)).ticket, digestOf(ticket))) {
      throw new NotAuthenticated('This browser did not set this server up.')
    }
    const username = userNameOf('hode', await readSchoolFile(site.settings))
    return { username, password: firstPassword(site, String(ticket)) }
  },
})

/** Roles, permissions and the in-charge, as the school's file has them. `ticket` is a secret that the browser draws. */
export const addDynamicRolesPermissions = (site: SiteServer) => ({
  async create({ ticket }: Values, call: OpenCall) {
    const { database } = site
    const school = await duringSetUp(site, call)
    if (typeof ticket !== 'string' || ticket.length < 32) throw new BadRequest('The ticket of this browser is missing.')
    const site_uuid = school.customerInfo.customer_uuid
    await database.transaction(async () => {
      await keepSetUp(database, { stage: 'begun', ticket: digestOf(ticket) })
      // The file may have named another school in a run that broke off.
      for (const { name } of startingTables) {
        await database.rows(sql`DELETE FROM ${column(name)} WHERE site_uuid <> ${site_uuid}`)
      }
      await createRoles(database, site_uuid, school.userPermissions)
      await provideAccount(database, school, 'hode', firstPassword(site, ticket))
    })
    return {}
  },
})

export const createFirstDefinition =
  (site: SiteServer) =>
  async ({ keyid, keydata }: Values, call: OpenCall) => {
    const school = await duringSetUp(site, call)
    if (!Object.hasOwn(setUpDefinitions(school), String(keyid))) throw new BadRequest(`Set-up makes no ${keyid}.`)
    checkValue(keydataOf[keyid as KeyId], keydata, String(keyid))
    if (keyid === 'site_config') await storeSiteConfig(site, school)
    else await storeDefinitions(site.database, school.customerInfo.customer_uuid, { [keyid as KeyId]: keydata })
    return { keyid }
  }

export async function nameSchool(site: SiteServer, { customer_uuid }: Values) {
  const school = await duringSetUp(site, { site_uuid: String(customer_uuid) })
  const made = await site.database.rows<{ keyid: string }>(
    sql`SELECT keyid FROM defs WHERE site_uuid = ${customer_uuid}`,
  )
  const isWhole = Object.keys(setUpDefinitions(school)).every((kind) => made.some(({ keyid }) => keyid === kind))
  if (!isWhole || !(await readSetUp(site)).ticket) throw new BadRequest("The school's records are not made yet.")
  await keepSetUp(site.database, { stage: 'named' })
  return { customer_uuid }
}

/** The last step: it closes the window. */
export const getBrandingMedia = (site: SiteServer) => ({
  async find(call: OpenCall) {
    const school = await duringSetUp(site, call)
    const isWhole =
      (await readSetUp(site)).stage === 'named' && (await findInstalled(site.database, school.productInfo))
    if (!isWhole) throw new BadRequest('The steps before this one are not done.')
    await fetchBranding(site.settings, school.customerInfo)
    await countAsSeeds(site.database, school.customerInfo.customer_uuid)
    await keepSetUp(site.database, { stage: 'finished' })
    return {}
  },
})
