/*
 * Serves exercises through the common record service, but only to requests that name which ones. A
 * request may name tasks instead: their exercises are then looked up in the caller's view of the
 * tasks, and the request goes on as if it had named these.
 */
import { BadRequest } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import { viewFor } from '../access/reach'
import { recordService } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { namesRecords } from '../access/well-formed'
import { whereOf } from '../database/conditions'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

/** Exercises, by uid or by their tasks: all of them at once would keep everybody else waiting. */
export const assets = (site: SiteServer) => {
  const service = recordService(site, tables.assets, {
    find(query) {
      if (!namesRecords(query.asset_uid)) throw new BadRequest('Which exercises?')
      return query
    },
  })

  async function uidsIn(tasks: unknown, { caller }: Call): Promise<string[]> {
    if (!namesRecords(tasks)) throw new BadRequest('Which tasks?')
    const found = await site.database.rows<{ uid: string }>(sql`
      SELECT DISTINCT jsonb_array_elements_text(data1 -> 'exersices') AS uid
      FROM ${viewFor(caller, tables.tasks)} WHERE ${whereOf(tables.tasks, { uid: tasks })}`)
    return found.map(({ uid }) => uid)
  }

  return {
    ...service,
    async find(call: Call) {
      const { ofTasks, ...query } = call.query
      if (ofTasks === undefined) return service.find(call)
      // The uids found come last and so replace any `asset_uid` that was sent along. `ofTasks` is
      // taken out, since it is no condition on exercises.
      return service.find({ ...call, query: { ...query, asset_uid: await uidsIn(ofTasks, call) } })
    },
  }
}
