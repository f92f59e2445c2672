/*
 * Offers roles and permissions as two record services under the same rules. The rules note the
 * caller as author on each save and protect the titles that are built in.
 */
import { Forbidden } from '@feathersjs/errors'
import type { Permission } from '@records/permission'
import type { Role } from '@records/role'
import { abilityPermissions, actionPermissions, builtInRoles, menuPermissions } from '../access/built-in-roles'
import { tables } from '../database/tables'
import { type Rules, recordService } from './record-service'
import type { SiteServer } from '../site-server'

const builtInPermissions = Object.keys({ ...menuPermissions, ...abilityPermissions, ...actionPermissions })

/** Screens and rights go by these titles. Whoever saved last is the author. */
const keepTitles = <Row extends Role | Permission>(titles: readonly string[]): Rules<Row> => ({
  create: (record, { caller }) => ({ ...record, created_by: caller.uid }),
  patch(changes, { title }, { caller }) {
    // The stored title decides, so the other fields of a built-in record can still change. A
    // client may send the whole record back with its title unchanged, or leave the title out; any
    // other value is refused.
    if (titles.includes(title) && ![undefined, title].includes(changes.title as string | undefined)) {
      throw new Forbidden(`"${title}" is built in and keeps its title`)
    }
    return { ...changes, created_by: caller.uid }
  },
})

export const roles = (site: SiteServer) => recordService(site, tables.roles, keepTitles<Role>(builtInRoles))

export const permissions = (site: SiteServer) => {
  // A limit of -1 makes the service answer with a bare array instead of a page.
  const service = recordService(site, tables.permissions, keepTitles<Permission>(builtInPermissions))
  // The screens take the plain list, whatever limit they send.
  return { ...service, find: (call: Parameters<typeof service.find>[0]) => service.find({ ...call, query: { ...call.query, $limit: -1 } }) }
}
