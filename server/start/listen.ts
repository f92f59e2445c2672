/*
 * Opens the ports first, then puts one chain of HTTP handlers and one socket server on all of
 * them, so a client finds the same on each. The page's settings are put together anew for each
 * request of the page. The caller gets the ports and a close function, which ends whatever was
 * started here and closes the database last.
 */
import { readFileSync } from 'node:fs'
import { createServer as createHttpServer, type Server } from 'node:http'
import { createServer as createHttpsServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import Koa from 'koa'
import type { SiteServer } from '../access/site-server'
import { clearArrivals } from '../files/arrivals'
import { filePlaces } from '../files/places'
import { serveAssets } from '../files/serve-assets'
import { serveFiles } from '../files/serve-files'
import { relayPushMessages } from '../live/push-relay'
import { answerSignals } from '../live/signals'
import type { Settings } from '../settings'
import { answerSchools } from '../sync/answer-schools'
import { createApp } from './app'
import { serveClient } from './client-page'
import { describeServer } from './describe-server'

/** Page, files and services on every port of the settings; those that other programs use are `taken`. */
export async function listen(site: SiteServer) {
  const { settings, database } = site
  const { servers, ports, taken } = await openPorts(settings)

  // Behind a proxy nobody reaches the ports of this process: without any, a page calls where it came from.
  const clientPorts = settings.clientPorts.length || settings.behindProxy ? settings.clientPorts : ports
  // If the server cannot be described, SERVER becomes undefined and drops out of the JSON; the
  // page is delivered all the same.
  const readPageSettings = async () => ({
    PORTS_DATA: clientPorts.map(String),
    ...settings.page,
    SERVER: await describeServer(site).catch((error) => console.warn('A page has to ask what this server is', error)),
  })
  // The client comes last because it answers every GET and HEAD that reaches it; a handler behind
  // it would not see them.
  const http = new Koa()
    .use(answerSchools(site))
    .use(serveAssets(site))
    .use(relayPushMessages(site))
    .use(serveFiles(filePlaces(settings)))
    .use(serveClient(resolve('dist/client'), readPageSettings))
    .callback()

  // Before the socket: it keeps its own requests from the listeners that are already there, and only from those.
  for (const server of servers) server.on('request', http)

  const app = createApp(site)
  const [first, ...others] = servers
  await app.setup(first)
  // setup has made the socket server on the first port; the others join its engine under the same
  // path, so all sockets share one set of connections.
  for (const server of others) app.io.engine.attach(server, { path: app.io.path() })
  const stopSignals = answerSignals(app.io, site)
  const stopClearing = clearArrivals(settings)

  return {
    ports,
    taken,
    async close() {
      site.presence.stop()
      await app.io.close()
      stopSignals()
      stopClearing()
      for (const server of servers) server.close()
      await database.close()
    },
  }
}

async function openPorts(settings: Settings) {
  const servers: Server[] = []
  const taken: number[] = []
  for (const port of settings.ports) {
    const server = createServer(settings)
    try {
      await open(server, port, settings.host)
      servers.push(server)
    } catch (error) {
      // Only a port in use is passed over. With 80 in use and 8080 free, the server runs on 8080
      // and reports 80 as taken; any other error ends the start.
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
      taken.push(port)
    }
  }
  if (!servers.length) throw new Error(`Other programs use port ${taken.join(', ')}. Set PORT to a free one.`)
  // Asked of the server and not of the settings, since for port 0 the system chooses the number.
  return { servers, taken, ports: servers.map((server) => (server.address() as AddressInfo).port) }
}

function createServer({ certificate, certificateKey }: Settings): Server {
  if (!certificate) return createHttpServer()
  return createHttpsServer({ cert: readFileSync(certificate), key: readFileSync(certificateKey) })
}

function open(server: Server, port: number, host: string): Promise<void> {
  return new Promise((opened, failed) => {
    server.once('error', failed)
    server.listen(port, host, () => {
      // Left in place, this listener would swallow later errors of the server, as the promise is
      // already settled.
      server.off('error', failed)
      opened()
    })
  })
}
