import type { IncomingMessage } from 'node:http'
import { setImmediate } from 'node:timers/promises'
import { BadRequest } from '@feathersjs/errors'
import type { Application } from '@feathersjs/feathers'
import type { Connection } from '../caller'
import { lastCaller, lookUpCaller } from '../sessions/look-ups'
import type { SiteServer } from '../site-server'
import { isQuicklyRead, SMALL } from './large-messages'

/** A recording of 50 MB in Base64. Films and products come from the others. */
const MOST_BYTES_OF_A_LEARNER = 70 * 1024 * 1024
/** So many can one person send at once, even if a class shares the account. More would fill the memory. */
const MOST_FILES_AT_ONCE = 16

/** What the socket library adds to its requests and sockets, without saying so in its types. */
interface Request extends IncomingMessage {
  _query: { sid?: string }
  websocket?: NodeJS.EventEmitter & { pause(): void; resume(): void }
}
interface Transport {
  opts: { maxHttpBufferSize: number }
  onData(packets: string): void
}
interface Client {
  request: IncomingMessage
  feathers: Connection
  conn: NodeJS.EventEmitter & { id: string; transport: Transport }
  on(event: typeof REFUSED, answer: (reply: unknown) => void): void
  disconnect(close: true): void
}

const REFUSED = 'refused message'

/** A message that is larger than its sender needs is refused while it arrives; one that takes long to read, unread. */
export function limitMessages(io: Application['io'], site: SiteServer): void {
  const clients = () => [...io.sockets.sockets.values()] as Client[]
  const clientOf = (request: Request) =>
    clients().find((client) => client.request === request || client.conn.id === request._query.sid)

  /** Recordings come from people who have signed in. After a reconnection, one may come right behind the sign-in. */
  async function mostBytesOf(client: Client | undefined): Promise<number> {
    await client?.feathers.signingIn?.catch(() => undefined)
    const session = client?.feathers.session
    const caller = session && (lastCaller(session) ?? (await lookUpCaller(site, session).catch(() => undefined)))
    const isSending = (other: Client) =>
      other !== client && other.feathers.holdsMuch && other.feathers.session?.uid === session?.uid
    if (!client || !caller || clients().filter(isSending).length >= MOST_FILES_AT_ONCE) return SMALL
    client.feathers.holdsMuch = true
    const isLearner = caller.kind === 'learner' || caller.kind === 'parent'
    return Math.min(site.settings.messageBytes, isLearner ? MOST_BYTES_OF_A_LEARNER : Infinity)
  }

  // Polling takes this as its limit, and clients as the size above which a message travels in a request of its own.
  io.engine.opts.maxHttpBufferSize = SMALL

  io.engine.use(async (request: Request, _response: unknown, next: () => void) => {
    const poller = request.method === 'POST' && clientOf(request)
    const isSmall = Number(request.headers['content-length']) <= SMALL
    if (poller) poller.conn.transport.opts.maxHttpBufferSize = isSmall ? SMALL : await mostBytesOf(poller)
    next()
  })

  // Told in the moment before a request becomes a web socket.
  io.engine.on('headers', (_headers: unknown, request: Request) =>
    queueMicrotask(() => watchWebSocket(request, () => mostBytesOf(clientOf(request)))),
  )

  io.on('connection', (client: Client) => {
    const { transport } = client.conn
    const readPackets = transport.onData
    transport.onData = (packets) => {
      if (packets.length > SMALL && packets.includes('\x1e')) client.disconnect(true)
      else readPackets.call(transport, packets)
    }

    client.conn.on('packet', (packet: { data?: string | Buffer }) => {
      const { data = '' } = packet
      const { session, signingIn } = client.feathers
      if (data.length <= SMALL) return
      client.feathers.holdsMuch = false
      // What ends inside of the piece that passes the limit has arrived whole.
      if (typeof data !== 'string' || (!session && !signingIn)) return client.disconnect(true)
      if (isQuicklyRead(data, session && lastCaller(session)?.kind)) return
      // This is read in its place, and answered to whoever waits for the answer of that call.
      packet.data = data.slice(0, 20).replace(/^2(\d*).*/s, `2$1["${REFUSED}"]`)
    })
    client.on(REFUSED, (reply) => {
      if (typeof reply === 'function') reply(new BadRequest('This is more than the server takes at once').toJSON())
    })
  })
}

function watchWebSocket({ websocket, socket }: Request, findMostBytes: () => Promise<number>): void {
  if (!websocket) return
  let [bytes, mostBytes] = [0, SMALL]
  websocket.on('message', () => ([bytes, mostBytes] = [0, SMALL]))
  socket.on('data', async (piece: Buffer) => {
    bytes += piece.length
    if (bytes <= mostBytes) return
    if (mostBytes > SMALL) return void socket.destroy()
    mostBytes = Infinity
    websocket.pause()
    // A sign-in in this very piece has not begun yet.
    await setImmediate()
    mostBytes = await findMostBytes()
    if (mostBytes > SMALL) websocket.resume()
    else socket.destroy()
  })
}
