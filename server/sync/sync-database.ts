/*
 * Starts a synchronisation of a school with its other server and reads back the logs that runs
 * have left. Both entries first turn the call into a SchoolCall, which puts the caller through
 * onOwnServer. patch holds the lock 'sync' while it runs and while it writes the log, then
 * shortens the run to counts, or to a sentence if anything failed.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { DIRECTIONS, type ServiceEntry, type SyncResult } from '@records/sync'
import type { Call } from '../access/caller'
import type { Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import type { SchoolCall } from '../hosted/school-call'
import { onOwnServer } from '../products/updates'
import { findMonths, findYears, readMonth, writeLog } from './logs'
import { type Run, synchronise } from './run'

export const syncDatabase = (site: SiteServer) => {
  function schoolOf({ caller, site_uuid }: Call): SchoolCall {
    onOwnServer(site, caller)
    return { ...site, site_uuid }
  }

  return {
    /** One run. A text says why it has not completed. */
    async patch(_id: NullableId, { siteUuid }: Values, call: Call): Promise<SyncResult | string> {
      const school = schoolOf(call)
      if (siteUuid && siteUuid !== school.site_uuid) throw new Forbidden('This belongs to another school')
      const answer = await site.database.unlessRunning('sync', async () => {
        const run = await synchronise(school)
        await writeLog(school, run)
        return answerOf(run)
      })
      return answer ?? 'A synchronisation is running already.'
    },

    /** The logs of the runs. They are asked for like folders and files, and are rows. */
    async find(call: Call) {
      const school = schoolOf(call)
      const { getYearList, dir, readLog, logFile } = call.query
      if (getYearList) return findYears(school)
      // 'sync-logs/2026' gives a year and no month, 'sync-logs/2026/7' gives both. The pattern
      // must match the whole text, so anything longer gives neither.
      const [, year, month] = /^sync-logs\/(\d{4})(?:\/(\d\d?))?$/.exec(String(readLog ? logFile : dir)) ?? []
      // A log needs its month and a folder must have none: readLog with 'sync-logs/2026' is
      // refused, and so is dir with 'sync-logs/2026/7'.
      if (!year || Boolean(readLog) !== Boolean(month)) throw new BadRequest('There is no such log')
      return month ? readMonth(school, Number(year), Number(month)) : findMonths(school, Number(year))
    },
  }
}

function answerOf({ success, error }: Run): SyncResult | string {
  const failures = DIRECTIONS.flatMap((direction) => error[direction])
  if (!failures.length) return { LocalToWeb: counts(success.LocalToWeb), WebToLocal: counts(success.WebToLocal) }
  const services = [...new Set(failures.map(({ serviceName }) => serviceName))].join(', ')
  const what = success.LocalToWeb.length ? `Sync did not complete (${services}).` : 'Sync did not complete.'
  return `${what} ${failures[0]?.reason}`
}

/**
 * A service that moved nothing is left out, so a run with nothing to do answers {} for both
 * directions.
 */
const counts = (entries: ServiceEntry[]) =>
  Object.fromEntries(entries.flatMap(({ serviceName, records }) => (records ? [[serviceName, records]] : [])))
