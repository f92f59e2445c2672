import type { Settings } from './settings'

/** Draws one of the site server's ports, which shares the load. One that names none answers where the page came from. */
export function chooseServerAddress(
  { SITE_SERVER_URL, PORTS_DATA }: Pick<Settings, 'SITE_SERVER_URL' | 'PORTS_DATA'>,
  page: Pick<Location, 'protocol' | 'hostname' | 'origin'>,
): string {
  const port = PORTS_DATA[Math.floor(Math.random() * PORTS_DATA.length)]
  if (!port) return SITE_SERVER_URL || page.origin
  return `${SITE_SERVER_URL || `${page.protocol}//${page.hostname}`}:${port}`
}
