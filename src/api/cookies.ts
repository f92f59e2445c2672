/** Marks a browser session that has passed the root layout once. */
export const SESSION_COOKIE = 'siteClientUserCookie'

export function getCookie(name: string): string | undefined {
  const entries = document.cookie.split(';').map((entry) => entry.trimStart())
  return entries.find((entry) => entry.startsWith(`${name}=`))?.slice(name.length + 1)
}

export function setCookie(name: string, value: string): void {
  document.cookie = `${name}=${value}; path=/`
}
