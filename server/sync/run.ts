import { FeathersError, Unavailable } from '@feathersjs/errors'
import { type Direction, DIRECTIONS, type ServiceEntry, type SyncLogEntry } from '@records/sync'
import { askHostedServer } from '../hosted/call-hosted-server'
import type { SchoolCall } from '../hosted/school-call'
import { DIFFERENT_VERSIONS, FORM, type SyncCalls, syncCalls } from './calls'
import { PIECE_BYTES } from './files'
import { kinds } from './kinds'
import type { Row } from './merge'
import type { Version } from './outgoing'

type Ask = <Name extends keyof SyncCalls>(
  name: Name,
  question: Parameters<SyncCalls[Name]>[1],
) => Promise<Awaited<ReturnType<SyncCalls[Name]>>>

/** One of the two servers, in a run. */
interface Side {
  ask: Ask
  begunAt: string
  /** The last that it knows of. */
  runs: string[]
}

/** What one service has done in one direction so far. */
type Tally = ServiceEntry & { records: number }

export type Run = Pick<SyncLogEntry, 'success' | 'error'>

/** Small enough that a class does not wait behind one, and that a cut line has little to send again. */
const BATCH = { records: 400, files: 20 }

/** Where both sides have changed something, a server has something to send back. Mostly the second round finds nothing. */
const MOST_ROUNDS = 5

/** Sends the school's changes up and brings the hosted server's down, service by service. Never fails. */
export async function synchronise(call: SchoolCall): Promise<Run> {
  const tallies: Record<Direction, Tally[]> = { LocalToWeb: [], WebToLocal: [] }
  try {
    const hosted = await begin(((name, question) => askHostedServer(call.settings, name, question as never)) as Ask)
    const own = await begin(((name, question) => syncCalls[name](call, question as never)) as Ask)
    await agreeOnRun(own, hosted)
    await goRounds({ LocalToWeb: [own, hosted], WebToLocal: [hosted, own] }, tallies)
  } catch (error) {
    tallyOf(tallies.LocalToWeb, 'sync-database').reason = reasonOf(error)
  }
  const part = (isWanted: (tally: Tally) => boolean) => ({
    LocalToWeb: tallies.LocalToWeb.filter(isWanted),
    WebToLocal: tallies.WebToLocal.filter(isWanted),
  })
  return { success: part(({ reason }) => !reason), error: part(({ reason }) => Boolean(reason)) }
}

async function begin(ask: Ask): Promise<Side> {
  const { form, ...begun } = await ask('beginRun', { form: FORM })
  if (form !== FORM) throw new Unavailable(DIFFERENT_VERSIONS)
  return { ask, ...begun }
}

/** If one server has been restored from a backup, or is new, everything travels again. */
async function agreeOnRun(own: Side, hosted: Side): Promise<void> {
  const isFirst = !own.runs.length && !hosted.runs.length
  if (!isFirst && !own.runs.some((run) => hosted.runs.includes(run))) {
    for (const { ask } of [hosted, own]) {
      for (const serviceName of Object.keys(kinds)) {
        let after = await ask('sendAgain', { serviceName })
        while (after !== null) after = await ask('sendAgain', { serviceName, after })
      }
    }
  }
  const run = crypto.randomUUID()
  // The line may be cut before the other server has heard of this run, or before we hear that it has.
  await own.ask('rememberRuns', { runs: [...own.runs, run] })
  await hosted.ask('rememberRuns', { runs: [run] })
  await own.ask('rememberRuns', { runs: [run] })
}

async function goRounds(ways: Record<Direction, [from: Side, to: Side]>, tallies: Record<Direction, Tally[]>) {
  for (let round = 0, hasMoved = true; hasMoved && round < MOST_ROUNDS; round++) {
    hasMoved = false
    for (const serviceName of Object.keys(kinds)) {
      for (const direction of DIRECTIONS) {
        const tally = tallyOf(tallies[direction], serviceName)
        const { records, reason } = tally
        try {
          await carryOrTryAgain(serviceName, ...ways[direction], tally)
        } catch (error) {
          tally.reason = reasonOf(error)
          // An exam sat anew would count as a second sitting where the first has not been removed.
          if (error instanceof Unavailable || serviceName === 'removals') return
        }
        if (tally.records > records) hasMoved = true
        // What was refused and has changed since is not sent again before the next run.
        else tally.reason ??= reason
      }
    }
  }
}

function tallyOf(tallies: Tally[], serviceName: string): Tally {
  const known = tallies.find((tally) => tally.serviceName === serviceName)
  if (known) return known
  const tally = { time: new Date().toISOString(), serviceName, records: 0 }
  tallies.push(tally)
  return tally
}

/** What fails and passes a moment later would come after records that are judged by it. */
async function carryOrTryAgain(...turn: Parameters<typeof carry>): Promise<void> {
  try {
    await carry(...turn)
  } catch (error) {
    if (error instanceof Unavailable) throw error
    await carry(...turn)
  }
}

/** A row counts as travelled only once the other side has stored it: wherever the line is cut, the next run goes on. */
async function carry(serviceName: string, from: Side, to: Side, tally: Tally): Promise<void> {
  const hasFiles = serviceName === 'uploads'
  const most = hasFiles ? BATCH.files : BATCH.records
  let after: Version['id'] | undefined
  // What was refused is sent again, and may be taken by now.
  delete tally.reason
  for (;;) {
    const batch = await from.ask('listChanges', { serviceName, begunAt: from.begunAt, after, most })
    if (!batch.length) return
    after = batch.at(-1)?.version.id

    const files = hasFiles ? batch.map(({ row }) => ({ id: String(row.id), size: Number(row.size) })) : []
    const missing = hasFiles ? await to.ask('findMissingFiles', { files }) : []
    const ready = []
    for (const change of batch) {
      if (!missing.includes(String(change.row.id)) || (await carryFile(change.row, from, to))) ready.push(change)
    }
    const refusals = await to.ask('takeChanges', { serviceName, rows: ready.map(({ row }) => row) })
    const refused = ready.filter((_, place) => refusals.some((refusal) => refusal.place === place))
    const versions = ready.filter((change) => !refused.includes(change)).map(({ version }) => version)
    await from.ask('markTravelled', { serviceName, versions })

    tally.records += versions.length
    if (refused[0]) tally.reason ??= `${nameOf(refused[0].row)} was not taken: ${refusals[0]?.reason}.`
  }
}

/** False for a file that is not found whole. It may be there again at the next run, or gone for good: nobody waits. */
async function carryFile({ id, size }: Row, from: Side, to: Side): Promise<boolean> {
  for (let offset = 0; offset < Number(size); offset += PIECE_BYTES) {
    const place = { id: String(id), offset }
    const piece = await from.ask('readPiece', place)
    if (Buffer.byteLength(piece ?? '', 'base64') < Math.min(PIECE_BYTES, Number(size) - offset)) {
      console.warn(`Not synchronised: the file of the upload ${id} is not found. It waits.`)
      return false
    }
    await to.ask('writePiece', { ...place, piece: String(piece) })
  }
  return true
}

const nameOf = ({ username, title, keyid }: Row) => username ?? title ?? keyid ?? 'A record'

function reasonOf(error: unknown): string {
  if (error instanceof FeathersError) return error.message
  console.error('Not synchronised:', error)
  return "The school's server could not do this."
}
