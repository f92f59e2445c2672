/*
 * Asks for a page of zero rows and reads its `total`; `$limit` comes last, overriding one in
 * `query`.
 */
import { app } from './server-client'
import type { Query } from './services'

type Counted = 'assignment' | 'media' | 'tasks' | 'user-logs' | 'user-profile' | 'users'

/** The server counts: no row travels. */
export const countRecords = async (service: Counted, query: Query = {}): Promise<number> =>
  (await app.service(service).find({ query: { ...query, $limit: 0 } })).total
