/*
 * Looks up a console command by its name, runs it and prints the lines it answers. A command
 * reports failure by throwing: the message goes to the error output and the exit code becomes 1.
 * Commands that need the database borrow a site for the length of their work and give it back
 * before anything is printed.
 */
import { resolve } from 'node:path'
import { openSiteServer, type SiteServer } from '../access/site-server'
import { demoPackages } from '../demo/demo-product'
import { demoMedia } from '../files/places'
import { writePackage } from '../products/product-folder'
import { readSchoolFile } from '../school/school-file'
import { endSetUp, readSetUp } from '../school/set-up-window'
import { drawPassword, replacePassword } from '../set-up/first-accounts'
import { foundSchool } from '../set-up/found-school'
import type { Settings } from '../settings'

/** What whoever looks after the server can do at its console: `npm run <command> -- <argument>`. */
const commands: Record<string, (settings: Settings, argument?: string) => Promise<string[]>> = {
  async 'demo-package'(settings, folder = settings.productFolder) {
    const packages = await demoPackages()
    // The packages are written side by side, so if one fails the command fails, though others may
    // already be in the folder.
    return Promise.all(packages.map(async (each) => `Written: ${await writePackage(resolve(folder), each, demoMedia)}`))
  },

  async 'found-school'(settings, file = settings.schoolFile) {
    if (!settings.hosted)
      throw new Error("This is for the hosted server (SITE_ROLE=hosted). A school's own is set up in the browser.")
    const school = await readSchoolFile({ schoolFile: file })
    const passwords = Object.entries(await withServer(settings, (site) => foundSchool(site, school)))
    const name = school.customerInfo.customerName
    // Accounts that were made come back with their passwords; an empty answer means that only the
    // keys were renewed.
    return passwords.length
      ? [`${name} is founded.`, ...passwords.map(credentials)]
      : [`${name} has the keys of this file now.`]
  },

  async 'new-password'(settings, username) {
    if (!username) throw new Error('For whom? npm run new-password -- hode@<alias>')
    const password = drawPassword()
    // The password is printed only after this has succeeded; for an unknown user the error leaves
    // through withServer, which still closes the database.
    await withServer(settings, async (site) => {
      if (!(await replacePassword(site.database, username, password))) throw new Error(`There is no user ${username}.`)
      if ((await readSetUp(site)).stage === 'finished') await endSetUp(site.database)
    })
    return [credentials([username, password])]
  },
}

const credentials = ([username, password]: [string, string]) => `Username: ${username}  Password: ${password}`

async function withServer<Answer>(settings: Settings, work: (site: SiteServer) => Promise<Answer>): Promise<Answer> {
  const site = await openSiteServer(settings)
  try {
    // Without this await the database would be closed while the work is still using it.
    return await work(site)
  } finally {
    site.presence.stop()
    await site.database.close()
  }
}

/** Answers the exit code. */
export async function runCommand(settings: Settings, name: string, argument?: string): Promise<number> {
  try {
    // A plain lookup would also find what every object inherits, such as "toString", and try to
    // run it.
    const command = Object.hasOwn(commands, name) ? commands[name] : undefined
    if (!command) throw new Error(`The commands are ${Object.keys(commands).join(', ')}.`)
    console.log((await command(settings, argument)).join('\n'))
    return 0
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    return 1
  }
}
