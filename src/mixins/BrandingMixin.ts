import type { CustomerBranding, SiteConfig } from '@records/school/site-config'
import { app } from '@/api/server-client'
import { useSession } from '@/store/session'

type ThemeKey = keyof CustomerBranding['theme']

/** The theme colours that the page is painted with; styles.css gives each to its elements. */
const PAINTED: ThemeKey[] = [
  'bgcolor',
  'q_toolbar',
  'mainmenu',
  'profilebox_title',
  'profilebox_sub_title',
  'profilebox_schoolname',
  'productbox',
  'productbox_sub_label',
  'productbox_i',
]

/** A colour or a gradient; nothing that would load a file. */
export function isPaint(value: string): boolean {
  return !/url|image|element|var|[;{}\\]/i.test(value) && CSS.supports('background', value)
}

/** File names of the branding's pictures; "" = none. */
export function brandingPictures(branding: CustomerBranding | null) {
  const none = { logo: '', icon: '', partnerLogo: '', partnerIcon: '' }
  if (!branding) return none
  const { type, details } = branding
  if (type.whiteLabel) return { ...none, logo: details.whiteLabel.large_logo, icon: details.whiteLabel.icon }
  const own = { ...none, logo: details.lexmoor.large_logo, icon: details.lexmoor.icon }
  if (!type.coBranded) return own
  return { ...own, partnerLogo: details.coBranded.large_logo, partnerIcon: details.coBranded.icon }
}

export const brandingAddress = (file: string): string => `${app.BRANDING_URL}/${encodeURIComponent(file)}`

/** Whether the server has a branding picture. */
export async function hasBrandingPicture(file: string): Promise<boolean> {
  if (!file) return false
  try {
    const answer = await fetch(brandingAddress(file), { method: 'HEAD' })
    return answer.status === 200
  } catch (error) {
    console.warn(`The picture ${file} cannot be reached`, error)
    return false
  }
}

export function useBranding() {
  const session = useSession()

  /** Takes over the branding of a school, or the product's own; the server completes a school that has none. */
  function checkCustomerParentInfo(school: SiteConfig | null) {
    session.setCustomerBranding(school?.customer.parentInfo?.customer_branding ?? null)
    getCss()
  }

  /** Paints the page in the school's colours. */
  function getCss() {
    const theme = session.customerBranding?.theme
    for (const key of PAINTED) {
      const colour = theme?.[key]
      if (colour && isPaint(colour)) document.documentElement.style.setProperty(`--${key}`, colour)
      else document.documentElement.style.removeProperty(`--${key}`)
    }
  }

  return { checkCustomerParentInfo, getCss }
}
