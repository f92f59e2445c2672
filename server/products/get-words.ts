import { BadRequest } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'

/** Words in the order asked for and as often: exercises and recordings know a word by its place. */
export const getWords = ({ database }: SiteServer) => ({
  async find({ query: { word_uids: uids } }: Call) {
    if (!Array.isArray(uids) || !uids.every((uid) => typeof uid === 'string')) throw new BadRequest('Which words?')
    return database.rows(sql`
      SELECT uid, word_phrase, content
      FROM unnest(${uids}::text[]) WITH ORDINALITY AS asked (uid, place) JOIN words USING (uid)
      ORDER BY place`)
  },
})
