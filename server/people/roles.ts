/*
 * Serves the roles and the permissions of a school as two record services under the same rules.
 * The built-in titles are handed in as a list, and the check looks at the stored title, so a row
 * keeps its protection whatever a client sends.
 */
import { Forbidden } from '@feathersjs/errors'
import { builtInPermissions, builtInRoles } from '@records/people/built-in-roles'
import type { Permission } from '@records/people/permission'
import type { Role } from '@records/people/role'
import { type Rules, recordService, type Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { tables } from '../database/tables'

/** Rights and screens go by the titles that are built in. Whoever saved last counts as the author. */
function keepTitles<Row extends Role | Permission>(builtIn: readonly string[]): Rules<Row> {
  function withTitle(changes: Values, { title }: Row): Values {
    // A form that sends the unchanged title along passes. Renaming fails when the stored title is
    // on the list; a role that a school has added may be renamed.
    const isRenamed = changes.title !== undefined && changes.title !== title
    if (isRenamed && builtIn.includes(title)) throw new Forbidden(`"${title}" is built in and keeps its title`)
    return changes
  }

  return {
    create: (record, { caller }) => ({ ...record, created_by: caller.uid }),
    // The author is set last and so replaces any that the client has sent.
    patch: (changes, stored, { caller }) => ({ ...withTitle(changes, stored), created_by: caller.uid }),
    createAgain: withTitle,
  }
}

export const roles = (site: SiteServer) => recordService<Role>(site, tables.roles, keepTitles(builtInRoles))

export const permissions = (site: SiteServer) =>
  recordService<Permission>(site, tables.permissions, {
    ...keepTitles(Object.keys(builtInPermissions)),
    // Screens take the plain list, whatever limit they send.
    find: (query) => ({ ...query, $limit: -1 }),
  })
