import { BadRequest } from '@feathersjs/errors'
import { recordService } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { namesRecords } from '../access/well-formed'
import { tables } from '../database/tables'

/** Exercises, by uid: all of them at once would keep everybody else waiting. */
export const assets = (site: SiteServer) =>
  recordService(site, tables.assets, {
    find(query) {
      if (!namesRecords(query.asset_uid)) throw new BadRequest('Which exercises?')
      return query
    },
  })
