/*
 * Starts a hosted server and a school's own server, and puts a small HTTP proxy between them. The
 * school knows only the proxy's address, so each request it sends to the hosted server passes
 * through the handler, where `onLine` and `refuse` can disturb it. `syncToTheSame` runs a sync as
 * `incharge` and then compares the records and uploads of both sides.
 */
import { once } from 'node:events'
import { readFile, stat, writeFile } from 'node:fs/promises'
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { expect } from 'vitest'
import { column, join, sql } from '../../server/database/sql'
import { blueHarbour } from '../../server/demo/blue-harbour'
import { greenValley } from '../../server/demo/green-valley'
import { filePlaces } from '../../server/files/places'
import type { SchoolFile } from '../../server/school/school-file'
import { seedUid } from '../../server/school/seeds'
import { storeKeys } from '../../server/set-up/take-school-file'
import { inReach, kindOf, kinds, travellingColumns } from '../../server/sync/kinds'
import { startTestServer } from './test-server'

export type TestServer = Awaited<ReturnType<typeof startTestServer>>
export type TwoServers = Awaited<ReturnType<typeof startTwoServers>>

export const green = greenValley.uuid
export const uidOf = (account: string, site = green) => seedUid(site, `account ${account}`)
/**
 * Computed from the school alone, so both servers are given the same key without passing it on.
 */
export const keyOf = (site: string) => `the key of the school ${site}`
const example = JSON.parse(await readFile('examples/school.json', 'utf8'))
const fileOf = (site: string): SchoolFile => ({
  ...example,
  customerInfo: { ...example.customerInfo, customer_uuid: site },
  siteKey: keyOf(site),
})

/**
 * Runs when the hosted server has answered, before the school hears it; true cuts the line there, and a number is what a
 * proxy answers in its place.
 */
type OnLine = (name: string, serviceName?: string) => unknown

/** What most proxies pass. */
const MOST_BYTES = 1024 * 1024

/** The demo school's own server and the hosted one, with a line between them that a test can cut. */
export async function startTwoServers() {
  let onLine: OnLine = () => false
  let refused = ''
  const line = createServer(async (asked, answer) => {
    const { method, headers, url = '' } = asked
    // Read to the end before anything is forwarded, because both the size and `serviceName` decide
    // whether the request passes. Every request must therefore carry JSON.
    const body = await text(asked)
    const { serviceName } = JSON.parse(body)
    if (body.length > MOST_BYTES || serviceName === refused) return void answer.writeHead(413).end()
    request(hosted.address + url, { method, headers }, async (reply) => {
      // By now the hosted server has done its work, so a cut leaves it changed while the school
      // sees a failure. The name is what follows the last slash: `/a/b` gives `b`.
      const fault = await onLine(url.replace(/.*\//, ''), serviceName)
      if (fault === true) answer.destroy()
      else if (typeof fault === 'number') answer.writeHead(fault).end()
      else reply.pipe(answer.writeHead(reply.statusCode ?? 502, reply.headers))
    }).end(body)
  })
  // Port 0 lets the system choose, and the port can be read only once listening. The school needs
  // it in its settings before it starts.
  await once(line.listen(0, '127.0.0.1'), 'listening')
  const hostedServerUrl = `http://127.0.0.1:${(line.address() as AddressInfo).port}`
  const [hosted, school] = await Promise.all([startTestServer({ hosted: true }), startTestServer({ hostedServerUrl })])
  for (const site of [green, blueHarbour.uuid]) await storeKeys(hosted, fileOf(site))
  await storeKeys(school, fileOf(green))
  await writeFile(school.settings.schoolFile, JSON.stringify(fileOf(green)))
  const incharge = await school.signIn('incharge@green')

  const sync = () => incharge.service('sync-database').patch(null, { siteUuid: green })
  return {
    hosted,
    school,
    /** Of the school's own server. */
    incharge,
    sync,
    onLine: (change: OnLine) => void (onLine = change),
    /** The line lets no records of this service pass. */
    refuse: (serviceName = '') => void (refused = serviceName),

    async syncToTheSame() {
      const result = await sync()
      expect(result).toHaveProperty('LocalToWeb')
      // The name is passed as the message, so a failure tells which kind differs.
      for (const name of Object.keys(kinds)) {
        expect(await rowsOf(school, name), name).toEqual(await rowsOf(hosted, name))
      }
      expect(await filesOf(school)).toEqual(await filesOf(hosted))
      return result
    },

    // Each server's `close` also checks its neighbour school, so this rejects if a sync touched
    // another school's records.
    close: () => Promise.all([hosted.close(), school.close(), line.close()]),
  }
}

/**
 * `is_synced` is compared too, so both sides must agree on what has travelled. The "C" collation
 * keeps the order independent of the database's locale.
 */
function rowsOf({ database }: TestServer, serviceName: string) {
  const kind = kindOf(serviceName)
  return database.rows(sql`
    SELECT is_synced, ${join(travellingColumns(kind).map(column), ', ')} FROM ${column(kind.table.name)}
    WHERE ${inReach(kind, green)} ORDER BY ${column(kind.key)} COLLATE "C"`)
}

async function filesOf({ database, settings }: TestServer) {
  const uploads = await database.rows<{ id: string }>(
    sql`SELECT id FROM uploads WHERE site_uuid = ${green} ORDER BY id`,
  )
  // Compares sizes, not contents. `stat` rejects for a missing file, so a record without its file
  // fails the test.
  const sizes = uploads.map(async ({ id }) => [id, (await stat(`${filePlaces(settings).uploads}/${id}`)).size])
  return Object.fromEntries(await Promise.all(sizes))
}
