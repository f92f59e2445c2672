/*
 * Runs a single command and exits with its result, or else starts the server. The site is opened
 * first, then demo schools and a school file are dealt with, and only then does it listen, so no
 * request meets a half-prepared site.
 */
import { openSiteServer } from './access/site-server'
import { addDemoSchools, demoSchools } from './demo/add-demo-schools'
import { takeSchoolFile } from './set-up/take-school-file'
import { readSettings } from './settings'
import { runCommand } from './start/commands'
import { listen } from './start/listen'

/** Then a download or a report that is still under way is cut off. What was confirmed lies on the disk. */
const PATIENCE_AT_THE_END = 3_000

const settings = readSettings()
const [command, argument] = process.argv.slice(2)
if (command) process.exit(await runCommand(settings, command, argument))

const site = await openSiteServer(settings, demoSchools)
const hasDemo = settings.demo && (await addDemoSchools(site.database, settings))
await takeSchoolFile(site)
const { ports, taken, close } = await listen(site)
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => {
    // Whichever comes first, the timer or the orderly close, ends the process. As each handler
    // works once, a second signal of the same kind ends it immediately.
    setTimeout(() => process.exit(), PATIENCE_AT_THE_END)
    void close().then(() => process.exit())
  })
}

if (taken.length) console.log(`Other programs use port ${taken.join(', ')}: this server does without.`)
console.log(`Open ${settings.certificate ? 'https' : 'http'}://localhost:${ports[0]}`)
if (hasDemo) {
  const names = settings.hosted
    ? 'learner1@green, trainer1@green, parent1@green, admin@green or incharge@blue'
    : 'learner1, trainer1, incharge or staff1'
  console.log(`Sign in as ${names} with the password ${settings.demoPassword}`)
}
