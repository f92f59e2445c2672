/*
 * Collects the names of a school's pictures, leaves out those that are already installed, and
 * downloads the rest into the branding folder of the data folder. A picture that fails leaves a
 * warning and does not stop the others.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import type { Customer } from '@records/school/site-config'
import { findInstalledFile, isPlainName } from '../files/installed-file'
import { filePlaces } from '../files/places'
import { fetchHostedFile } from '../hosted/call-hosted-server'
import type { Settings } from '../settings'

const PATIENCE = 30_000

/** Brings the school's pictures from the hosted server. A school without internet starts with the built-in ones. */
export async function fetchBranding(settings: Settings, { logo, parentInfo }: Customer): Promise<void> {
  if (!settings.hostedServerUrl) return
  const branding = parentInfo?.customer_branding
  const logos = Object.values(branding?.details ?? {}).flatMap((each) => [
    each.icon,
    each.favicon,
    each.large_logo,
    each.small_logo,
  ])
  const folder = join(settings.dataFolder, 'branding')
  // Made once before the loop, so the 30 seconds are for all pictures together. After that, the
  // remaining downloads fail and are reported one by one.
  const signal = AbortSignal.timeout(PATIENCE)
  // The Set keeps a picture that serves in several places from being fetched twice.
  for (const name of new Set([logo ?? '', branding?.backgroundImage ?? '', ...logos].filter(isPlainName))) {
    if (await findInstalledFile(filePlaces(settings).branding, name)) continue
    try {
      const bytes = await fetchHostedFile(settings, `branding_media/${name}`, signal)
      // Thrown so that a missing picture ends in the same warning as a failed connection.
      if (!bytes) throw new Error('The hosted server does not have it.')
      await mkdir(folder, { recursive: true })
      // The whole picture is in memory before the file is opened, so a broken download leaves no
      // half file to be taken for an installed one.
      await writeFile(join(folder, name), await buffer(bytes))
    } catch (error) {
      console.warn(`The picture ${name} is missing in ${folder}. ${(error as Error).message}`)
    }
  }
}
