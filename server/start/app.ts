import { feathers } from '@feathersjs/feathers'
import socketio from '@feathersjs/socketio'
import { LARGEST_MESSAGE } from '@records/largest-message'
import { READS_PACKED } from '@records/packed-answer'
import type { Connection } from '../access/caller'
import { explainErrors, guardCalls, guardPaths } from '../access/guard'
import { clientAddress } from '../access/requests/client-address'
import { packLargeAnswers } from '../access/requests/pack-answers'
import { takeTurns } from '../access/requests/turns'
import { openWaitingRoom } from '../access/requests/waiting-room'
import type { SiteServer } from '../access/site-server'
import { addServices } from './services'

/** The services, as clients reach them over their socket. */
export function createApp(site: SiteServer) {
  const { settings, presence } = site
  const transport = {
    // Sessions live on the connection and in the client's storage: there are no cookies to protect.
    cors: { origin: '*' },
    maxHttpBufferSize: LARGEST_MESSAGE,
    pingInterval: 10_000,
    pingTimeout: 50_000,
  }
  const app = feathers().configure(
    socketio(transport, (io) => {
      io.engine.on('connection', openWaitingRoom)
      io.use((socket, next) => {
        const connection = (socket as unknown as { feathers: Connection }).feathers
        const { headers, address, query } = socket.handshake
        connection.address = clientAddress(settings, headers['x-forwarded-for'], address)
        connection.activeAt = Date.now()
        connection.readsPacked = query.reads === READS_PACKED.reads

        presence.add(connection)
        socket.on('disconnect', () => presence.remove(connection))
        next()
      })
      io.on('connection', (socket) => {
        takeTurns(socket)
        const tellTime = () => socket.emit('server-time', Date.now())
        tellTime()
        socket.conn.on('heartbeat', tellTime)
        // A line on which a client leaves and joins again would keep all that it has ever said of itself.
        socket.on('disconnect', () => socket.conn.off('heartbeat', tellTime))
      })
    }),
  )
  guardPaths(app)
  app.hooks({ around: { all: [packLargeAnswers, explainErrors, guardCalls(site)] } })
  addServices(app, site)
  return app
}
