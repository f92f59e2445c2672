import { BadRequest, Conflict } from '@feathersjs/errors'
import type { Connection } from '../access/caller'

/** What has arrived of the one large file that a connection is sending. It goes when the connection goes. */
const arrived = new WeakMap<Connection, string>()

/** The data URL of a file that comes whole, or with its last part; undefined while more is to come. */
export function wholeUri({ uri, from, hasMore }: Record<string, unknown>, connection: Connection, mostBytes: number) {
  if (from === undefined) return String(uri)
  const before = from === 0 ? '' : arrived.get(connection)
  arrived.delete(connection)
  if (before?.length !== from) throw new Conflict('The connection was lost while the file was being sent')
  const soFar = before + String(uri)
  if (soFar.length > mostBytes) throw new BadRequest('This file is larger than the server takes')
  connection.holdsMuch = Boolean(hasMore)
  if (!hasMore) return soFar
  arrived.set(connection, soFar)
  return undefined
}
