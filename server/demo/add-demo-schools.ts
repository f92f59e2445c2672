/*
 * Sets up demo schools in one transaction, and only when no definitions are stored yet. For each
 * school it stores the definitions first, then installs the products into them, creates the
 * people, and adds homework and its history last, since each step builds on the rows of the one
 * before. The packages and the password hash are made once and shared by the schools. A failure
 * part way rejects the transaction's callback, so no half-filled school should stay behind.
 */
import type { AcademicTerm } from '@records/school/def-record'
import { freshDefinitions } from '@records/school/fresh-school'
import type { SiteConfig } from '@records/school/site-config'
import { hashPassword } from '../access/secrets/passwords'
import type { Database } from '../database/connection'
import { updateRecords } from '../database/records'
import { raw, sql } from '../database/sql'
import { tables } from '../database/tables'
import { createPerson } from '../people/create-person'
import { copyMissingMedia } from '../products/copy-media'
import { installForSchool } from '../products/install'
import { createRoles } from '../school/first-roles'
import { countAsSeeds, seedUid } from '../school/seeds'
import { storeDefinitions } from '../school/stored-definitions'
import type { Settings } from '../settings'
import { addDemoAssignments, inDays } from './assignments'
import { blueHarbour } from './blue-harbour'
import { demoPackages } from './demo-product'
import { classTree, type DemoSchool } from './demo-school'
import { greenValley } from './green-valley'
import { addPastWeeks, firstHomework } from './history/past-weeks'
import { addWaitingWork } from './history/waiting-work'

/**
 * Lists both schools whatever the settings say, so a server that is not hosted has only the first
 * of them in its database.
 */
export const demoSchools = [greenValley.uuid, blueHarbour.uuid]

/**
 * Fills an empty database with a school to try things out; the hosted server has two. Answers whether they are there:
 * a real school keeps its database to itself.
 */
export async function addDemoSchools(database: Database, settings: Settings): Promise<boolean> {
  const { hosted, demoPassword } = settings
  // The check and the filling share one transaction, so the table lock below lasts until the last
  // row is written.
  return database.transaction(async () => {
    // Several processes may start at once.
    await database.rows(raw('LOCK TABLE defs'))
    // Must come after the lock: a process that waited for it then finds the rows of the one that
    // went first, and adds nothing.
    const known = await database.rows<{ site_uuid: string }>(raw('SELECT DISTINCT site_uuid FROM defs'))
    // Green Valley is added in both modes, so its uuid alone tells a demo database from a real
    // one. With definitions of other schools only, the answer is false and nothing is written.
    if (known.length) return known.some(({ site_uuid }) => site_uuid === greenValley.uuid)

    // Loaded only after the check, so a start that finds definitions returns without reading
    // packages or hashing.
    const packages = await demoPackages()
    const password = await hashPassword(demoPassword)
    for (const school of hosted ? [greenValley, blueHarbour] : [greenValley]) {
      const fresh = freshDefinitions(school.name)
      await storeDefinitions(database, school.uuid, {
        ...fresh,
        academicTerm: fresh.academicTerm.map(begunBeforeHomework),
        site_config: siteConfig(school),
        class_hierarchy: { children: [classTree(school)] },
        // Each product that is installed finds its place here.
        product_to_class: [],
      })
      // One after the other, and after the definitions are stored, because each product adds its
      // place to them.
      for (const product of packages) await installForSchool({ database, settings }, school.uuid, product)
      await copyMissingMedia({ database, settings })
      await addPeople(database, school, password)
      // Called when the school has its definitions, products and people, but before any assignment
      // of the loop is added.
      await countAsSeeds(database, school.uuid)
      await addDemoAssignments(database, school.uuid)
      await addPastWeeks(database, school.uuid)
      await addWaitingWork({ database, settings }, school.uuid)
    }
    return true
  })
}

/** Also in a school year that has just begun, the homework of the last weeks belongs to the term. */
function begunBeforeHomework(term: AcademicTerm): AcademicTerm {
  const weekBefore = inDays(firstHomework - 7).slice(0, 10)
  // Comparing the strings works as comparing dates as long as both are written year first: with a
  // bound of 2030-05-20, a term from 2030-06-10 is moved back to the bound, and one from
  // 2030-04-01 is returned as it is. A start equal to the bound gives the same date either way.
  return term.start_date < weekBefore ? term : { ...term, start_date: weekBefore }
}

/**
 * One uuid serves as both site and customer, and the school's name fills both name fields, so the
 * two cannot drift apart.
 */
const siteConfig = ({ uuid, alias, name, town, logo, branding }: DemoSchool): SiteConfig => ({
  uuid,
  schoolName: name,
  customer: {
    customer_uuid: uuid,
    customerName: name,
    licenceAlias: alias,
    logo,
    syncData: { isSync: 1, isWebLogin: 1 },
    address: [{ district_name: town }],
    parentInfo: { customer_uuid: '', customer_type: 'parent', organisation: '', customer_branding: branding },
  },
  products: [],
})

/**
 * Children must stand before their parents in the list, as a parent is linked through uids already
 * collected.
 */
async function addPeople(database: Database, { uuid: site_uuid, alias, people }: DemoSchool, password: string) {
  const roles = await createRoles(database, site_uuid)
  const uids = new Map<string, string>()
  for (const { account, role, firstname, lastname, children = [], ...profile } of people) {
    // An account that has not been created yet is dropped here without an error, and the link is
    // then missing on both sides.
    const childs = children.flatMap((child) => uids.get(child) ?? [])
    // The profile is spread first, so the fields named after it win. The uid is derived from the
    // school and the account name: renaming an account changes its seed.
    const { user_uid } = await createPerson(database, {
      ...profile,
      site_uuid,
      uid: seedUid(site_uuid, `account ${account}`),
      role: roles[role],
      name: { firstname, middlename: '', lastname },
      care_of: childs.length ? { childs } : null,
    })
    uids.set(account, user_uid)
    // Writes the other half of the link, from child to parent. For somebody without children the
    // array is empty, ANY matches no row, and nothing changes.
    await updateRecords(
      database,
      tables.user_profile,
      { care_of: { parents: [user_uid] } },
      sql`user_uid = ANY(${childs})`,
    )

    // One hash for all: the password is no secret, and every hash takes its time.
    const credentials = { username: `${account}@${alias.toLowerCase()}`, password, passcode: '' }
    // The login is the account, an @ and the alias in small letters: account "mina" at alias "ABC"
    // signs in as "mina@abc".
    await updateRecords(database, tables.users, credentials, sql`uid = ${user_uid}`)
  }
}
