import { closeSync, mkdirSync, openSync, readdirSync, rmSync, statSync } from 'node:fs'
import { basename, join } from 'node:path'
import { TooManyRequests } from '@feathersjs/errors'
import { digestOf } from '../access/secrets/keys'
import type { Settings } from '../settings'

/** So many can one person send at once, even if a class shares the account. More would fill the disk. */
const MOST_FILES_AT_ONCE = 16
/** Milliseconds without a part, after which another file may take the place of one. */
const SILENCE = 60_000
/** A device that slept for a night goes on where it stopped. */
const KEPT_FOR = 24 * 60 * 60_000
const CLEAR_EVERY = 60 * 60_000

/** What has come of files that are under way. All processes of a server share it: any of them goes on with a file. */
export const arrivals = ({ dataFolder }: Pick<Settings, 'dataFolder'>) => join(dataFolder, 'arriving')

export const placeOfParts = (settings: Settings, sender: string, id: string) =>
  join(arrivals(settings), `${digestOf(sender)}.${id}`)

/** Makes room for a file. Without a pause, so that many that begin together gain nothing. */
export function beginArrival(settings: Settings, place: string): void {
  const folder = arrivals(settings)
  mkdirSync(folder, { recursive: true })
  const [sender = ''] = basename(place).split('.')
  const others = readdirSync(folder).filter((name) => name.startsWith(sender) && name !== basename(place))
  if (others.length >= MOST_FILES_AT_ONCE && removeSilent(folder, others, SILENCE) >= MOST_FILES_AT_ONCE) {
    throw new TooManyRequests(`Only ${MOST_FILES_AT_ONCE} files can be sent at once from one account`)
  }
  closeSync(openSync(place, 'a'))
}

/** Answers how many are left. */
function removeSilent(folder: string, names: string[], milliseconds: number): number {
  const since = Date.now() - milliseconds
  const silent = names.filter((name) => {
    const file = statSync(join(folder, name), { throwIfNoEntry: false })
    return !file || file.mtimeMs < since
  })
  for (const name of silent) rmSync(join(folder, name), { force: true })
  return names.length - silent.length
}

/** Removes, every hour, what nobody goes on with. Answers how to stop. */
export function clearArrivals(settings: Settings) {
  const folder = arrivals(settings)
  const timer = setInterval(() => {
    try {
      mkdirSync(folder, { recursive: true })
      removeSilent(folder, readdirSync(folder), KEPT_FOR)
    } catch (error) {
      console.error('Files that nobody goes on with were not removed:', error)
    }
  }, CLEAR_EVERY)
  return () => clearInterval(timer)
}
