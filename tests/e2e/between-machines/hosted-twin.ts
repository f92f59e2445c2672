import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { greenValley } from '../../../server/demo/green-valley'
import { command, school, SERVER } from '../set-up/new-school'
import { startSiteServer } from '../site-server'

const { uuid: customer_uuid, name: customerName, alias: licenceAlias } = greenValley

/** The file with the key that the demo school shows to its hosted server. */
export const writeDemoSchoolFile = (dataFolder: string) =>
  writeFile(
    join(dataFolder, 'school.json'),
    JSON.stringify({ ...school, customerInfo: { customer_uuid, customerName, licenceAlias } }),
  )

/** A hosted server on which the demo school has just been founded: it has none of its classes and people yet. */
export const startHostedTwin = (settings: Record<string, string> = {}) =>
  startSiteServer(SERVER, { ...settings, SITE_ROLE: 'hosted', DEMO: 'no' }, async (all) => {
    await writeDemoSchoolFile(all.DATA_FOLDER)
    await command(all, 'demo-package')
    await command(all, 'found-school')
  })
