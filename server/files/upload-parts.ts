import { BadRequest, Conflict, TooManyRequests } from '@feathersjs/errors'
import type { Connection } from '../access/caller'

/** So many can one person send at once, even if a class shares the account. More would fill the memory. */
const MOST_FILES_AT_ONCE = 16

/** What has arrived of the one large file that a connection is sending. It goes when the connection goes. */
const arrived = new WeakMap<Connection, string>()

/**
 * The data URL of a file that comes whole, or with its last part; undefined while more is to come. `own` are all
 * connections of the sender.
 */
export function wholeUri(
  { uri, from, hasMore }: Record<string, unknown>,
  connection: Connection,
  own: Connection[],
  mostBytes: number,
) {
  if (from === undefined) return String(uri)
  const before = from === 0 ? '' : arrived.get(connection)
  arrived.delete(connection)
  if (before?.length !== from) throw new Conflict('The connection was lost while the file was being sent')
  const soFar = before + String(uri)
  if (soFar.length > mostBytes) throw new BadRequest('This file is larger than the server takes')
  if (!hasMore) return soFar
  if (own.filter((other) => arrived.has(other)).length >= MOST_FILES_AT_ONCE) {
    throw new TooManyRequests(`Only ${MOST_FILES_AT_ONCE} files can be sent at once from one account`)
  }
  arrived.set(connection, soFar)
  return undefined
}
