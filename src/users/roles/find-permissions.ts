/*
 * Finds the permissions that match a query; its own `$limit` overrides the caller's.
 */
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'

export const findPermissions = (query?: Query) => app.service('permissions').find({ query: { ...query, $limit: -1 } })
