import type { Settings } from '../../settings'

/** Where a request or a socket comes from. A proxy puts that at the end of what the client itself says. */
export function clientAddress(
  { behindProxy }: Pick<Settings, 'behindProxy'>,
  forwarded: string | string[] | undefined,
  direct: string,
): string {
  const chain = behindProxy ? String(forwarded ?? '') : ''
  return chain.split(', ').at(-1) || direct
}
