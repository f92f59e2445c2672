import type { IncomingMessage } from 'node:http'
import { setImmediate } from 'node:timers/promises'
import type { Application } from '@feathersjs/feathers'
import type { Connection } from './access/caller'

/** Recordings come from people who have signed in. */
const MOST_BYTES_BEFORE_SIGN_IN = 64 * 1024

/** What the socket library adds to its requests and sockets, without saying so in its types. */
interface Request extends IncomingMessage {
  _query: { sid?: string }
  websocket?: NodeJS.EventEmitter & { pause(): void; resume(): void }
}
interface Client {
  request: IncomingMessage
  feathers: Connection
  conn: { id: string; transport: { opts: { maxHttpBufferSize: number } } }
}

/** A stranger's large message is refused while it arrives, before it is gathered or parsed. */
export function limitStrangers(io: Application['io'], messageBytes: number): void {
  const clientOf = (request: Request) =>
    ([...io.sockets.sockets.values()] as Client[]).find(
      (client) => client.request === request || client.conn.id === request._query.sid,
    )

  // Polling takes this as its limit, and clients as the size above which a message travels in a request of its own.
  io.engine.opts.maxHttpBufferSize = MOST_BYTES_BEFORE_SIGN_IN

  io.engine.use(async (request: Request, _response: unknown, next: () => void) => {
    const poller = request.method === 'POST' && clientOf(request)
    if (poller) {
      poller.conn.transport.opts.maxHttpBufferSize = (await isSignedIn(poller))
        ? messageBytes
        : MOST_BYTES_BEFORE_SIGN_IN
    }
    next()
  })

  // Told in the moment before a request becomes a web socket.
  io.engine.on('headers', (_headers: unknown, request: Request) =>
    queueMicrotask(() => watchWebSocket(request, () => isSignedIn(clientOf(request)))),
  )

  // What ends inside of the piece that passes the limit has arrived whole.
  io.on('connection', (socket: Client & { conn: NodeJS.EventEmitter; disconnect(close: true): void }) => {
    socket.conn.on('packet', ({ data = '' }: { data?: string | Buffer }) => {
      const { session, signingIn } = socket.feathers
      if (!session && !signingIn && data.length > MOST_BYTES_BEFORE_SIGN_IN) socket.disconnect(true)
    })
  })
}

/** After a reconnection, a recording may come right behind the sign-in. */
async function isSignedIn(client: Client | undefined): Promise<boolean> {
  await client?.feathers.signingIn?.catch(() => undefined)
  return client?.feathers.session !== undefined
}

function watchWebSocket({ websocket, socket }: Request, maySendMuch: () => Promise<boolean>): void {
  if (!websocket) return
  let bytesLeft = MOST_BYTES_BEFORE_SIGN_IN
  websocket.on('message', () => (bytesLeft = MOST_BYTES_BEFORE_SIGN_IN))
  socket.on('data', async (piece: Buffer) => {
    bytesLeft -= piece.length
    if (bytesLeft >= 0) return
    bytesLeft = Infinity
    websocket.pause()
    // A sign-in in this very piece has not begun yet.
    await setImmediate()
    if (await maySendMuch()) websocket.resume()
    else socket.destroy()
  })
}
