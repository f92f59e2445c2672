/*
 * One Koa app and one Feathers app stand behind as many HTTP or HTTPS servers as could be opened.
 * Ports are opened before the services are added, so a start that finds none free ends early.
 * Socket.IO is made on the first server by setup(), and can be attached to the others only after
 * that.
 */
import { readFileSync } from 'node:fs'
import { createServer as createHttpServer, type Server } from 'node:http'
import { createServer as createHttpsServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import { feathers } from '@feathersjs/feathers'
import socketio from '@feathersjs/socketio'
import Koa from 'koa'
import { serveClient } from './client-page'
import { addServices, type SiteServer } from './services/services'

/** Answers on every free port of the settings' list; the ports taken by others are `taken`. */
export async function listen(site: SiteServer) {
  const { settings } = site
  const ports: number[] = []
  const taken: number[] = []
  // A function, since the list is still empty here: called after the loop, it names the ports that
  // were opened.
  const http = new Koa().use(serveClient(resolve('dist/client'), () => ({ PORTS_DATA: ports.map(String), ...settings.page })))

  const servers: Server[] = []
  for (const port of settings.ports) {
    const server = createServer(settings).on('request', http.callback())
    try {
      ports.push(await openPort(server, port, settings.host))
      servers.push(server)
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
      taken.push(port)
    }
  }
  const [first, ...others] = servers
  if (!first) throw new Error(`Other programs use the ports ${taken.join(', ')}. Set PORT to a free one.`)

  const app = feathers()
  app.configure(
    socketio({
      cors: { origin: '*' },
      maxHttpBufferSize: settings.messageBytes,
      pingInterval: 10_000,
      pingTimeout: 50_000,
    }),
  )
  addServices(app, site)
  await app.setup(first)
  for (const server of others) app.io.attach(server)

  return {
    ports,
    taken,
    async close() {
      // An open WebSocket would keep its server from closing, so the sockets end first.
      await app.io.close()
      await app.teardown()
      for (const server of servers) server.close()
    },
  }
}

function createServer({ certificate, certificateKey }: SiteServer['settings']): Server {
  if (!certificate) return createHttpServer()
  return createHttpsServer({ cert: readFileSync(certificate), key: readFileSync(certificateKey) })
}

function openPort(server: Server, port: number, host: string): Promise<number> {
  return new Promise((open, reject) => {
    // A taken port is reported as an event, not thrown by listen(): it becomes the rejection whose
    // code the loop above reads.
    server.once('error', reject)
    server.listen(port, host, () => {
      server.off('error', reject)
      // For port 0 the system picks a free one, say 49200, and that number is returned instead of
      // 0.
      open((server.address() as AddressInfo).port)
    })
  })
}
