import type { SiteConfig } from '@records/school/site-config'

/** What differs from one installation to the next; the site server writes it into the page. */
export interface Settings {
  /** The site server's address without its port; "" is the host that the page came from. */
  SITE_SERVER_URL: string
  /** The open ports of the site server: each page load draws one. None: it answers where the page came from. */
  PORTS_DATA: string[]
  /** The content repository, used for course media when the server names its media end point "live". */
  END_POINT_URL: string
  /** Where a server of the type "WEB_SERVER" keeps the pictures and films of questions. */
  WEB_UPLOADS_URL: string
  /** Pictures of courses. */
  PRODUCT_END_POINT_URL: string
  /** Where the two preview pages fetch assets and media: an address, "self" for the site server, or "" for nowhere. */
  ASSET_SERVER_URL: string
  /** STUN and TURN servers for the live class, as JSON; one network needs none. */
  ICE_SERVERS: string
  /** Where the phone app finds the static sounds; elsewhere they lie beside the page. */
  STATIC_AUDIO_PATH: string
  BRAND_TITLE: string
  BRAND_LOGO: string
  BRAND_HEADER_LOGO: string
  BRAND_MAKER: string
  BRAND_ADDRESS: string
  BRAND_WEBSITE: string
  BRAND_EMAIL: string
  BRAND_TELEPHONE: string
  /** The phone app's page in its store. */
  STORE_LISTING_URL: string
  /** The answer of `get-server-role`, and the school of a school's own server; missing until the server is set up. */
  SERVER?: { role: string; school: SiteConfig | null }
}

const defaults: Settings = {
  SITE_SERVER_URL: '',
  PORTS_DATA: ['4433', '4434', '4435', '4436', '4437', '4438'],
  END_POINT_URL: '',
  WEB_UPLOADS_URL: '',
  PRODUCT_END_POINT_URL: '',
  ASSET_SERVER_URL: '',
  ICE_SERVERS: '',
  STATIC_AUDIO_PATH: '',
  BRAND_TITLE: 'Lexmoor English Language Lab',
  BRAND_LOGO: 'lx_logo.png',
  BRAND_HEADER_LOGO: 'lmicon.svg',
  BRAND_MAKER: 'Lexmoor',
  BRAND_ADDRESS: '',
  BRAND_WEBSITE: '',
  BRAND_EMAIL: '',
  BRAND_TELEPHONE: '',
  STORE_LISTING_URL: '',
}

function settingsInPage(): Partial<Settings> {
  const text = document.getElementById('settings')?.textContent?.trim()
  return text ? (JSON.parse(text) as Partial<Settings>) : {}
}

export const settings: Settings = { ...defaults, ...settingsInPage() }
