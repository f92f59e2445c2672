/*
 * Builds the site_config to store from what a client sends and what is stored already. The sent
 * products are checked first; then the sent value is laid over the stored one, the school's
 * identity fields are put back from storage, and gaps in the parent's data are filled from a
 * default branding.
 */
import { Type } from '@feathersjs/typebox'
import { productDetails, type SiteConfig, SiteProduct } from '@records/school/site-config'
import { checkValue } from '../database/records'
import type { Settings } from '../settings'
import { productBranding, whiteLabelBranding } from './default-branding'

const Products = Type.Object({ products: Type.Array(SiteProduct) })

/** Takes over what is sent. Who the school is stays, and so does its partner; it never goes without a branding. */
export function completeSiteConfig(settings: Settings, sent: SiteConfig, stored?: SiteConfig): SiteConfig {
  checkValue(Products, sent, 'site_config')
  // This merge is one level deep: a sent parentInfo replaces the stored one as a whole, while a
  // customer sent without parentInfo keeps the stored one.
  const customer = { ...stored?.customer, ...sent.customer }
  const isWhiteLabel = sent.products.some(({ productId }) => settings.whiteLabelProducts.includes(productId))
  return {
    ...stored,
    ...sent,
    products: sent.products.map(withoutDetails),
    ...(stored && { uuid: stored.uuid, partnerInfo: stored.partnerInfo }),
    customer: {
      ...customer,
      ...(stored && { licenceAlias: stored.customer.licenceAlias, customer_uuid: stored.customer.customer_uuid }),
      parentInfo: {
        customer_uuid: '',
        customer_type: 'parent',
        organisation: '',
        customer_branding: isWhiteLabel ? whiteLabelBranding : productBranding,
        ...customer.parentInfo,
      },
    },
  }
}

function withoutDetails(product: SiteProduct): SiteProduct {
  // A copy, so that the deletions below leave the caller's product as it was.
  const kept: SiteProduct & Record<string, unknown> = { ...product }
  for (const detail of productDetails) delete kept[detail]
  return kept
}
