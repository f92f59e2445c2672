import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'

const MONTH = 30 * 24 * 60 * 60 * 1000

/**
 * Pages that stay open over an update go on asking for the files of their own version, whose names carry fingerprints:
 * each lies in the new version in a folder of its own, named by when it came and when it went.
 * @param {string} replaced The folder of the version that goes.
 * @param {string} built The folder of the one that comes.
 * @param {string} mark The file that was written when a version came.
 */
export function keepFormerVersions(replaced, built, mark, now = Date.now()) {
  const [earlier, former] = [join(replaced, 'former'), join(built, 'former')]
  mkdirSync(former)
  if (existsSync(earlier)) for (const name of readdirSync(earlier)) renameSync(join(earlier, name), join(former, name))
  const came = statSync(join(replaced, mark), { throwIfNoEntry: false })?.mtimeMs
  if (came) renameSync(join(replaced, 'assets'), join(former, `${Math.round(came)}-${now}`))

  for (const name of readdirSync(former)) {
    if (!isInUse(name, now)) rmSync(join(former, name), { recursive: true })
  }
}

/**
 * Many pages are open of a version that stood for long, few of one that was soon mended: so a school's updates of one day
 * do not push out the version before them, and whoever builds fifty times a day does not fill the disk.
 * @param {string} name
 * @param {number} now
 */
function isInUse(name, now) {
  const [came = 0, went = 0] = name.split('-').map(Number)
  return now - went < Math.min(10 * (went - came), MONTH)
}
