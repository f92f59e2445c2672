import { Type, type Static } from '@feathersjs/typebox'
import { Nullable } from '../stored'

/** Stored as a boolean or as 0 and 1. */
const Switch = Type.Union([Type.Boolean(), Type.Integer()])

export const BrandDetails = Type.Object({
  icon: Type.String(),
  title: Type.String(),
  favicon: Type.String(),
  large_logo: Type.String(),
  small_logo: Type.String(),
})
export type BrandDetails = Static<typeof BrandDetails>

/** Logos, names and colours of a school; exactly one of `type` is true and picks its `details`. */
export const CustomerBranding = Type.Object({
  type: Type.Object({ coBranded: Type.Boolean(), whiteLabel: Type.Boolean(), lexmoor: Type.Boolean() }),
  flags: Type.Record(Type.String(), Type.Unknown()),
  theme: Type.Object({
    bgcolor: Type.String(),
    mainmenu: Type.String(),
    q_toolbar: Type.String(),
    productbox: Type.String(),
    productbox_i: Type.String(),
    productbox_sub_label: Type.String(),
    mainmenu_icon: Type.String(),
    profilebox_title: Type.String(),
    profilebox_sub_title: Type.String(),
    profilebox_schoolname: Type.String(),
  }),
  details: Type.Object({ coBranded: BrandDetails, whiteLabel: BrandDetails, lexmoor: BrandDetails }),
  backgroundImage: Type.String(),
})
export type CustomerBranding = Static<typeof CustomerBranding>

const ParentInfo = Type.Object({
  customer_uuid: Type.String(),
  customer_type: Type.String(),
  organisation: Type.String(),
  customer_branding: Type.Optional(CustomerBranding),
})

export const SiteProduct = Type.Object({
  productName: Type.String(),
  productId: Type.String(),
  productVersion: Type.String(),
  /** Names in the course tree that the school does not see. */
  coursePermissions: Type.Optional(Type.Array(Type.String())),
})
export type SiteProduct = Static<typeof SiteProduct>

/** What the server adds to a school's product when it answers, and never stores there; "" where it is unknown. */
export const productDetails = ['name', 'version', 'cals', 'description', 'created', 'updated'] as const
export type DescribedProduct = SiteProduct & Record<(typeof productDetails)[number], string>

export const Customer = Type.Object({
  customer_uuid: Type.String(),
  customerName: Type.String(),
  /** Upper case; user names end in "@" and this alias in lower case. */
  licenceAlias: Type.String(),
  logo: Type.Optional(Nullable(Type.String())),
  address: Type.Optional(Type.Array(Type.Object({ district_name: Type.Optional(Type.String()) }))),
  syncData: Type.Optional(Type.Object({ isSync: Type.Optional(Switch), isWebLogin: Type.Optional(Switch) })),
  /** What this school calls its in-charge, staff, learners, trainers and parents. */
  user_aliases: Type.Optional(
    Type.Object({
      titles: Type.Partial(
        Type.Object({
          hode: Type.String(),
          staff: Type.String(),
          learner: Type.String(),
          trainer: Type.String(),
          parent: Type.String(),
        }),
      ),
    }),
  ),
  parentInfo: Type.Optional(ParentInfo),
})
export type Customer = Static<typeof Customer>

/** Who the school is, what it has bought and how it looks. */
export const SiteConfig = Type.Object({
  uuid: Type.String(),
  schoolName: Type.String(),
  customer: Customer,
  products: Type.Array(SiteProduct),
  /** Whether the school's partner may sign its people in. */
  partnerInfo: Type.Optional(Type.Object({ is_active: Type.Boolean() })),
})
export type SiteConfig = Static<typeof SiteConfig>

/** A line of the list of schools. */
export interface SiteRow {
  uid: string
  site_name: string
  address: string
  createdAt: string
}
