/*
 * Brings product packages to a school, from the local product folder or from the hosted server,
 * and hands them to `installForSchool`. The media come in a step of their own, `copyMissingMedia`,
 * which some calls wait for and one leaves running. While a school is being set up there is no
 * caller and `duringSetUp` supplies the school and its product; later, updates are for the
 * in-charge on the school's own server. Rows of `media` whose status is false mark work left over,
 * and they can reopen an update whose version is not newer.
 */
import { BadRequest, FeathersError, Forbidden, NotAuthenticated, NotFound } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import type { SiteProduct } from '@records/school/site-config'
import type { Call, Caller, OpenCall } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { productsOf } from '../school/school-products'
import { duringSetUp, readSetUp } from '../school/set-up-window'
import { copyMissingMedia } from './copy-media'
import { findHostedPackage } from './from-hosted-server'
import { findInstalled, installForSchool } from './install'
import { findLocalPackage } from './product-folder'
import { compareVersions } from './product-package'

/** Installs from the local product folder. `find` answers once the media are copied. */
export const addProductData = (site: SiteServer) => ({
  async patch(_id: NullableId, _body: unknown, call: OpenCall) {
    const { productFolder } = site.settings
    // Without a caller this is set-up: the product comes from the set-up record and no versions
    // are compared. The package is read in full only after the folder has turned out to offer it.
    if (!call.caller) {
      const { customerInfo, productInfo } = await duringSetUp(site, call)
      const offered = await findLocalPackage(productFolder, productInfo)
      if (!offered) return 'productnotavailable'
      await installForSchool(site, customerInfo.customer_uuid, await offered.read())
      return 'done'
    }
    if (call.query.type !== 'update') throw new BadRequest('A school that is set up only updates its products.')
    const { productId, productVersion } = await productToUpdate(site, call as Call)
    const offered = await findLocalPackage(productFolder, { productId })
    if (!offered) return 'productnotavailable'
    const difference = compareVersions(offered.productVersion, productVersion)
    // An equal version is installed again if media are missing; an older one is not, whatever is
    // missing. The database is asked about media only when the versions are equal.
    if (difference < 0 || (difference === 0 && !(await lacksMedia(site)))) return 'productuptodate'
    await installForSchool(site, call.caller.site_uuid, await offered.read())
    return `done_${offered.productVersion}`
  },

  async find(call: OpenCall) {
    if (call.caller) onOwnServer(site, call.caller)
    else await duringSetUp(site, call)
    await copyMissingMedia(site)
    return {}
  },
})

/** Set-up's product, from the hosted server unless the local folder has brought it. */
export async function provideFirstProduct(site: SiteServer, call: OpenCall): Promise<void> {
  const { database, settings } = site
  const { customerInfo, productInfo } = await duringSetUp(site, call)
  const { productId, productName, productVersion } = productInfo
  // The SELECT names no columns, because only the existence of a row counts. Both this row and the
  // installed product are needed to stop here; with just one of them the package is fetched and
  // installed.
  const [given] = await database.rows(sql`
    SELECT FROM defs WHERE site_uuid = ${customerInfo.customer_uuid} AND keyid = 'product'`)
  if (given && (await findInstalled(database, productInfo))) return
  // A school that plays from the content repository is not asked where its product comes from.
  const local = settings.mediaEndPoint === 'live' && (await findLocalPackage(settings.productFolder, productInfo))
  // The local offer still has to be read, whereas the hosted server's answer is already a package.
  // `local` is also false when the media end point is not `live`, which leads to the hosted server
  // as well.
  const offered = await (local ? local.read() : findHostedPackage(site, { productId, productVersion }))
  if (!offered) throw new NotFound(`The hosted server has no ${productName} ${productVersion} for this school.`)
  await installForSchool(site, customerInfo.customer_uuid, offered)
}

/** Starts or joins the copy of the missing media, wherever they come from, and answers when it has ended. */
export const loadMediaFromLive = (site: SiteServer) => ({
  async find({ caller }: OpenCall) {
    if (caller) onOwnServer(site, caller)
    // A caller has passed `onOwnServer` by now. Without one, the way is open while set-up is
    // unfinished or media are missing, and the later questions are asked only if the earlier ones
    // have not settled it.
    const isOpen = caller || (await readSetUp(site)).stage !== 'finished' || (await lacksMedia(site))
    if (site.settings.hosted || !isOpen) throw new NotAuthenticated('No media are missing.')
    await copyMissingMedia(site)
    return {}
  },
})

/** Status 200 = the media are being copied. */
export const productUpdateFromLive = (site: SiteServer) => ({
  async find(call: Call): Promise<{ message: string; status: number }> {
    const { productId, productName, productVersion } = await productToUpdate(site, call)
    try {
      // No version is asked for here, unlike in set-up; the package itself tells which one was
      // offered.
      const offered = await findHostedPackage(site, { productId })
      if (!offered) throw new NotFound(`The hosted server has no ${productName} for this school.`)
      const newest = offered.product.productVersion
      const isNewer = compareVersions(newest, productVersion) > 0
      // Three outcomes: a newer version is installed and its media copied; the same or an older
      // one with media missing goes straight to the copy; with none missing the answer is 304. So
      // if 2.0 is installed and offered, and one media row is open, nothing is installed, but the
      // answer is 200 and names 2.0.
      if (isNewer) await installForSchool(site, call.site_uuid, offered)
      else if (!(await lacksMedia(site))) return { message: 'Product is already up-to-date', status: 304 }
      // Not awaited, so the answer leaves before the copy has ended. The `catch` is needed because
      // nobody else would handle a rejection, and by default that ends a Node process.
      copyMissingMedia(site).catch((error: Error) => console.warn(`The copy of the media stopped: ${error.message}`))
      return { message: `${productName} is at version ${isNewer ? newest : productVersion} now.`, status: 200 }
    } catch (error) {
      // Errors from the fetch or the install become an ordinary answer with their code, such as
      // 404 for `NotFound`. `productToUpdate` stands before the `try`, so its refusals are thrown
      // instead.
      if (error instanceof FeathersError) return { message: error.message, status: error.code }
      throw error
    }
  },
})

async function productToUpdate(site: SiteServer, { caller, query }: Call): Promise<SiteProduct> {
  onOwnServer(site, caller)
  const products = await productsOf(site.database, caller.site_uuid)
  // Without a `productId` in the query each product is compared with its own id, so the first one
  // is taken.
  const product = products.find(({ productId }) => productId === (query.productId ?? productId))
  if (!product) throw new NotFound('The school has no such product.')
  return product
}

/**
 * Returns nothing and refuses by throwing, so it has to run before the work that it guards.
 */
export function onOwnServer({ settings }: SiteServer, { role }: Caller): void {
  if (settings.hosted || role !== 'Incharge')
    throw new Forbidden("This is for the in-charge, on the school's own server.")
}

async function lacksMedia({ database }: SiteServer): Promise<boolean> {
  // Looks at the whole table, not at one school; a single open row is enough.
  return (await database.rows(sql`SELECT FROM media WHERE NOT status LIMIT 1`)).length > 0
}
