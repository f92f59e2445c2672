/*
 * Starts a complete site server for a test and gives out clients that reach it over a real socket.
 * Settings, data folder and database are made first, then the site with its demo schools, and only
 * then does it listen, so a client never meets a half-filled server. The clients are remembered,
 * and close() ends them together with all that was made for the test.
 */
import { rm } from 'node:fs/promises'
import type { LoginResult } from '@records/login-result'
import { feathers } from '@feathersjs/feathers'
import socketio from '@feathersjs/socketio-client'
import { io } from 'socket.io-client'
import { newDataFolder } from '../tests/data-folder'
import { openDatabase } from './database/connection'
import { column, sql } from './database/sql'
import { addDemoSchools } from './demo/add-demo-schools'
import { listen } from './listen'
import { readSettings, type Settings } from './settings'
import { openSiteServer } from './site-server'

/** What comes over the wire. */
type Answer = ReturnType<typeof JSON.parse>

interface TestService {
  find(call?: { query: object }): Promise<Answer>
  get(id: string | number, call?: { query: object }): Promise<Answer>
  create(body: object): Promise<Answer>
  patch(id: number | null, body: object, call?: { query: object }): Promise<Answer>
  remove(id: null, call?: { query: object }): Promise<Answer>
}

/** A client of a test server, as an application in a browser is one. */
export interface TestClient {
  service(name: string): TestService
  close(): void
}

/**
 * A site server of its own for a test, with the demo schools and an empty past: on an embedded database, or on a
 * schema of its own where DATABASE_URL names a PostgreSQL server.
 */
export async function startTestServer(changes: Partial<Settings> = {}) {
  const dataFolder = await newDataFolder()
  // Port 0 lets the system choose a free one, so that servers can run side by side; the address
  // below takes the port that was really given. The changes come last and win over everything
  // else.
  const settings = { ...readSettings(), host: '127.0.0.1', ports: [0], demo: true, dataFolder, ...changes }
  const { database, removeSchema } = await openTestDatabase(settings)
  const site = await openSiteServer(settings, database)
  await addDemoSchools(database, settings)
  const server = await listen(site)
  const address = `http://127.0.0.1:${server.ports[0]}`
  const clients: TestClient[] = []

  function connect(): TestClient {
    // Without forceNew, sockets to the same address would share one connection, and two people
    // signed in at once would not be separate clients.
    const socket = io(address, { forceNew: true, transports: ['websocket'], ackTimeout: 10_000 })
    const app = feathers().configure(socketio(socket))
    const client = { service: (name: string) => app.service(name) as TestService, close: () => socket.close() }
    clients.push(client)
    return client
  }

  return {
    ...site,
    address,
    connect,

    async signIn(username: string, password = settings.demoPassword): Promise<TestClient & { session: LoginResult }> {
      const client = connect()
      const session = await client.service('authentication').create({ strategy: 'local', username, password })
      return { ...client, session }
    },

    async close() {
      for (const client of clients) client.close()
      // Dropping the schema still needs the database, so it comes before the server closes. The
      // folder goes last.
      await removeSchema()
      await server.close()
      await rm(dataFolder, { recursive: true })
    },
  }
}

async function openTestDatabase(settings: Settings) {
  if (!settings.databaseUrl) return { database: await openDatabase(settings), removeSchema: async () => undefined }
  const schema = `test_${crypto.randomUUID()}`
  const url = new URL(settings.databaseUrl)
  // Every connection opened with this URL finds its tables in the new schema. PostgreSQL accepts a
  // search_path whose schema does not exist yet, so it can be created over that same connection.
  url.searchParams.set('options', `-c search_path=${schema}`)
  const database = await openDatabase({ ...settings, databaseUrl: url.href })
  await database.rows(sql`CREATE SCHEMA ${column(schema)}`)
  return { database, removeSchema: () => database.rows(sql`DROP SCHEMA ${column(schema)} CASCADE`) }
}
