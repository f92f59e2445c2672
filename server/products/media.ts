import type { OpenCall } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { whereOf } from '../database/conditions'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

/** How many media files the products need, and how many of them are here. The files themselves have addresses. */
export const media = ({ database }: SiteServer) => ({
  async find({ query: { status } }: OpenCall) {
    const [counted] = await database.rows(sql`
      SELECT count(*)::integer AS total FROM media WHERE ${whereOf(tables.media, { status })}`)
    return counted
  },
})
