import type { Database } from '../../database/connection'
import { json, sql } from '../../database/sql'
import { keptFor } from '../kept-for'

/** Others hear of whoever comes or goes after the short time; that this process lives, and who is idle, after the long one. */
const LOOK_EVERY = 200
const SIGN_OF_LIFE_EVERY = 5_000
const isAlive = sql`told_at > now() - interval '15 seconds'`

/** By their uids. Whoever has two pages may stand in both lists, and is active. */
export interface OnlineUids {
  active: string[]
  idle: string[]
}

/** What another process has told so far. */
interface Heard {
  round: number
  schools: Map<string, OnlineUids>
}

/** Several processes on one PostgreSQL tell each other who is online, and only of the schools where that has changed. */
export function otherProcesses(database: Database, here: (site_uuid: string) => OnlineUids) {
  const thisProcess = crypto.randomUUID()
  /** What the others know of each school; "" where they have to be told anew. */
  const told = new Map<string, string>()
  const changed = new Set<string>()
  /** One ends before the next begins: who knows of the latest knows of all before it. */
  let round = 0
  let shownAt = 0
  let isTelling = false

  async function tellNews() {
    const isDue = Date.now() - shownAt >= SIGN_OF_LIFE_EVERY
    if (isTelling || (!isDue && !changed.size)) return
    isTelling = true
    try {
      if (isDue) await showLife()
      await tell([...changed])
    } catch (error) {
      console.error('Who is online was not told:', error)
    }
    isTelling = false
  }

  async function showLife() {
    shownAt = Date.now()
    for (const site_uuid of told.keys()) changed.add(site_uuid)
    const known = await database.rows(sql`
      UPDATE online_processes SET told_at = now() WHERE process = ${thisProcess} RETURNING process`)
    if (known.length) return
    // It has just started, or PostgreSQL crashed, or a newcomer took this process for dead.
    for (const site_uuid of told.keys()) told.set(site_uuid, '')
    await database.rows(sql`
      WITH dead AS (DELETE FROM online_processes WHERE NOT ${isAlive} RETURNING process),
        cleared AS (DELETE FROM online_schools USING dead WHERE online_schools.process = dead.process)
      INSERT INTO online_processes VALUES (${thisProcess}, now())`)
  }

  async function tell(schools: string[]) {
    changed.clear()
    const news = schools
      .map((site_uuid) => ({ site_uuid, people: JSON.stringify(here(site_uuid)) }))
      .filter(({ site_uuid, people }) => told.get(site_uuid) !== people)
    if (!news.length) return
    for (const { site_uuid } of news) told.set(site_uuid, '')
    await database.rows(sql`
      INSERT INTO online_schools (process, site_uuid, round, people)
      SELECT ${thisProcess}, site_uuid, ${++round}, people::jsonb
      FROM jsonb_to_recordset(${json(news)}) AS news (site_uuid text, people text)
      ON CONFLICT (process, site_uuid) DO UPDATE SET round = excluded.round, people = excluded.people`)
    for (const { site_uuid, people } of news) told.set(site_uuid, people)
  }

  let heard = new Map<string, Heard>()
  const recently = keptFor<Promise<void>>(LOOK_EVERY)
  const roundsHeard = (): Record<string, number> =>
    Object.fromEntries([...heard].map(([process, { round }]) => [process, round]))

  /** One question for all schools, whoever asks. */
  async function hearNews() {
    const rows = await database.rows<{
      process: string
      site_uuid: string | null
      round: number
      people: OnlineUids
    }>(sql`
      SELECT online_processes.process, site_uuid, round, people
      FROM online_processes LEFT JOIN online_schools ON online_schools.process = online_processes.process
        AND round > coalesce((${json(roundsHeard())} ->> online_processes.process)::integer, 0)
      WHERE online_processes.process <> ${thisProcess} AND ${isAlive}`)
    const alive = new Map<string, Heard>()
    const known = roundsHeard()
    for (const { process, site_uuid, round, people } of rows) {
      const one = alive.get(process) ?? heard.get(process) ?? { round: 0, schools: new Map() }
      alive.set(process, one)
      // A later question may have been answered before this one.
      if (site_uuid === null || round <= (known[process] ?? 0)) continue
      one.round = Math.max(one.round, round)
      one.schools.set(site_uuid, people)
    }
    heard = alive
  }

  const timer = setInterval(tellNews, LOOK_EVERY)

  return {
    /** Somebody has come there, or gone. */
    tellOf: (site_uuid: string) => changed.add(site_uuid),

    /** Who is online in a school, process by process. */
    async find(site_uuid: string): Promise<OnlineUids[]> {
      await recently.answer(hearNews)
      return [...heard.values()].flatMap(({ schools }) => schools.get(site_uuid) ?? [])
    },

    stop: () => clearInterval(timer),
  }
}
