import { rm } from 'node:fs/promises'
import type { LoginResult } from '@records/people/login-result'
import { feathers } from '@feathersjs/feathers'
import socketio from '@feathersjs/socketio-client'
import { io } from 'socket.io-client'
import { openSiteServer } from '../../server/access/site-server'
import { openDatabase } from '../../server/database/connection'
import { column, type Sql, sql } from '../../server/database/sql'
import { addDemoSchools, demoSchools } from '../../server/demo/add-demo-schools'
import { readSettings, type Settings } from '../../server/settings'
import { listen } from '../../server/start/listen'
import { newDataFolder } from '../data-folder'
import { addNeighbour } from './neighbour'

/** What comes over the wire. */
type Answer = ReturnType<typeof JSON.parse>

interface TestService {
  find(call?: { query: object }): Promise<Answer>
  get(id: string | number, call?: { query: object }): Promise<Answer>
  create(body: object): Promise<Answer>
  patch(id: string | number | null, body: object, call?: { query: object }): Promise<Answer>
  remove(id: null, call?: { query: object }): Promise<Answer>
}

/** A client of a test server, as an application in a browser is one. */
export interface TestClient {
  service(name: string): TestService
  close(): void
}

/**
 * A site server of its own for a test, with the demo schools, their neighbour and an empty past: on an embedded
 * database, or on a schema of its own where DATABASE_URL names a PostgreSQL server.
 */
export async function startTestServer(changes: Partial<Settings> = {}) {
  const dataFolder = await newDataFolder()
  const usual = readSettings({ ...process.env, DATA_FOLDER: dataFolder })
  const { settings, removeSchema } = await withOwnSchema({
    ...usual,
    host: '127.0.0.1',
    ports: [0],
    demo: true,
    ...changes,
  })
  const server = await serve(settings)
  const checkNeighbour = settings.demo ? await addNeighbour(server) : undefined
  return {
    ...server,
    async close() {
      try {
        await checkNeighbour?.()
      } finally {
        await server.close()
        await removeSchema()
        await rm(dataFolder, { recursive: true })
      }
    },
  }
}

/** A site server for a test on the database and in the folder of these settings, where its records stay. */
export async function serve(settings: Settings) {
  const site = await openSiteServer(settings, demoSchools)
  if (settings.demo) await addDemoSchools(site.database, settings)
  const server = await listen(site)
  const address = `http://127.0.0.1:${server.ports[0]}`
  const clients: TestClient[] = []

  function connect(): TestClient {
    const socket = io(address, { forceNew: true, transports: ['websocket'], ackTimeout: 60_000 })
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
      await server.close()
    },
  }
}

/** A recording: a hundredth of a second of silence. */
export function wav({ bits = 16 } = {}) {
  const file = Buffer.alloc(44 + 160)
  file.write('RIFF    WAVEfmt ')
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(8000, 24)
  file.writeUInt16LE(bits, 34)
  file.write('data', 36)
  return file
}

/** The settings with a schema of their own, where they name a PostgreSQL server. */
export async function withOwnSchema(shared: Settings) {
  if (!shared.databaseUrl) return { settings: shared, removeSchema: async () => undefined }
  const schema = `test_${crypto.randomUUID()}`
  const url = new URL(shared.databaseUrl)
  url.searchParams.set('options', `-c search_path=${schema}`)
  async function run(statement: Sql) {
    const database = await openDatabase(shared)
    await database.rows(statement).finally(database.close)
  }
  await run(sql`CREATE SCHEMA ${column(schema)}`)
  return {
    settings: { ...shared, databaseUrl: url.href },
    removeSchema: () => run(sql`DROP SCHEMA ${column(schema)} CASCADE`),
  }
}
