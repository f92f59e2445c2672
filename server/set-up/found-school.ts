import { setUpDefinitions } from '@records/school/fresh-school'
import type { Store } from '../access/site-server'
import { json, sql } from '../database/sql'
import { copyMissingMedia } from '../products/copy-media'
import { findInstalled, installPackage } from '../products/install'
import { findLocalPackage } from '../products/product-folder'
import { compareVersions } from '../products/product-package'
import { createRoles } from '../school/first-roles'
import type { SchoolFile } from '../school/school-file'
import { changeVersion, productsOf } from '../school/school-products'
import { countAsSeeds } from '../school/seeds'
import { storeDefinitions } from '../school/stored-definitions'
import { drawPassword, provideAccount, userNameOf } from './first-accounts'
import { storeKeys, storeSiteConfig } from './take-school-file'

/**
 * Gives the hosted server a school with its product, and answers the first passwords by user name. A school that is
 * there already has none: it takes its keys from the file, and a newer product.
 */
export async function foundSchool(store: Store, school: SchoolFile): Promise<Record<string, string>> {
  const { database, settings } = store
  const { customer_uuid: site_uuid, licenceAlias } = school.customerInfo
  const findSchools = () =>
    database.rows<{ site_uuid: string }>(sql`
      SELECT site_uuid FROM defs WHERE keyid = 'site_config'
        AND (site_uuid = ${site_uuid} OR keydata @> ${json({ customer: { licenceAlias } })})`)
  const schools = await findSchools()
  if (schools.some((each) => each.site_uuid !== site_uuid))
    throw new Error(`Another school has the alias ${licenceAlias}.`)
  if (schools.length) {
    await storeKeys(store, school)
    await updateProduct(store, school)
    return {}
  }

  await provideProduct(store, school)
  const passwords = { admin: drawPassword(), hode: settings.inchargePassword || drawPassword() }
  await database.transaction(async () => {
    // Its films may have taken minutes: whoever has founded it meanwhile keeps the passwords, and what is there.
    await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext('found school'))`)
    if ((await findSchools()).length) throw new Error(`Somebody else has just founded ${licenceAlias}.`)
    await createRoles(database, site_uuid, school.userPermissions)
    await storeDefinitions(database, site_uuid, setUpDefinitions(school))
    await storeSiteConfig(store, school)
    await provideAccount(database, school, 'admin', passwords.admin)
    await provideAccount(database, school, 'hode', passwords.hode)
    await countAsSeeds(database, site_uuid)
  })
  return { [userNameOf('admin', school)]: passwords.admin, [userNameOf('hode', school)]: passwords.hode }
}

async function updateProduct(store: Store, school: SchoolFile): Promise<void> {
  const { customerInfo, productInfo } = school
  const products = await productsOf(store.database, customerInfo.customer_uuid)
  const used = products.find(({ productId }) => productId === productInfo.productId)
  if (used && compareVersions(productInfo.productVersion, used.productVersion) <= 0) return
  await provideProduct(store, school)
  await changeVersion(store, customerInfo.customer_uuid, productInfo)
  console.log(`${customerInfo.customerName} uses ${productInfo.productName} ${productInfo.productVersion} now.`)
}

async function provideProduct(store: Store, { productInfo }: SchoolFile): Promise<void> {
  const { productFolder } = store.settings
  if (!(await findInstalled(store.database, productInfo))) {
    const offered = await findLocalPackage(productFolder, productInfo)
    if (!offered)
      throw new Error(`${productFolder} holds no package of ${productInfo.productId} ${productInfo.productVersion}.`)
    await installPackage(store, await offered.read())
  }
  await copyMissingMedia(store)
}
