/*
 * Fills the database for a new school: permissions, roles and the definitions it starts with.
 * `createRoles` writes the permissions first, because each role's row lists the uids of those it
 * holds. `freshDefinitions` builds plain data without touching the database, in the shape that
 * `createDefinitions` stores as one row for each key.
 */
import type { AcademicTerm, DefRecord, KeyId } from '@records/def-record'
import type { Permission } from '@records/permission'
import {
  abilityPermissions,
  actionPermissions,
  type BuiltInRole,
  builtInRoles,
  fixedRoleUids,
  menuPermissions,
} from './access/built-in-roles'
import type { Database } from './database/connection'
import { insertRecord } from './database/records'
import { tables } from './database/tables'

export type Definitions = { [K in KeyId]?: DefRecord<K>['keydata'] }

/** Gives a new school its roles and permissions, and answers the uid of each role. */
export async function createRoles(database: Database, site_uuid: string) {
  const shared = { site_uuid, is_synced: false, created_by: null }
  // The uids are settled before anything is written, and a role without a fixed one gets a random
  // one. Each role has its own list, which the loop below fills.
  const roles = builtInRoles.map((title) => ({
    title,
    uid: fixedRoleUids[title] ?? crypto.randomUUID(),
    permissions: { permissions: [] as string[] },
  }))

  // The three tables are merged by title, so a title found in two of them would keep only the
  // holders of the later one.
  for (const [title, holders] of Object.entries({ ...menuPermissions, ...abilityPermissions, ...actionPermissions })) {
    const { uid } = await insertRecord<Permission>(database, tables.permissions, { ...shared, title })
    for (const role of roles) if (holders.includes(role.title)) role.permissions.permissions.push(uid)
  }
  // Must follow the loop above, since a role inserted earlier would be stored with an incomplete
  // list.
  for (const role of roles) await insertRecord(database, tables.roles, { ...shared, ...role })
  return Object.fromEntries(roles.map(({ title, uid }) => [title, uid])) as Record<BuiltInRole, string>
}

export async function createDefinitions(database: Database, site_uuid: string, definitions: Definitions) {
  for (const [keyid, keydata] of Object.entries(definitions)) {
    await insertRecord(database, tables.defs, { site_uuid, is_synced: false, keyid, keydata })
  }
}

const roman = 'I II III IV V VI VII VIII IX X XI XII XIII XIV XV XVI XVII XVIII XIX XX'.split(' ')

/** School years begin in June and end in April. */
function termOn(today: Date): AcademicTerm {
  // `getMonth` counts from 0, so June is 5. January to May belong to the term that began the year
  // before; in May that is the one that ended on 30 April.
  const year = today.getFullYear() - (today.getMonth() < 5 ? 1 : 0)
  return {
    id: 'acfxz6',
    name: `${year}-${year + 1}`,
    active: true,
    start_date: `${year}-06-01`,
    end_date: `${year + 1}-04-30`,
  }
}

/** What a school starts with, before it has classes. */
export const freshDefinitions = (schoolName: string) =>
  ({
    class_hierarchy: {
      children: [
        {
          id: 'rbtn_school_0',
          enum: '',
          value: schoolName,
          header: 'root',
          isClass: false,
          children: [],
          child_enum: '',
        },
      ],
    },
    status: { learners: false, products: false, isSchoolReady: true, isHierarchyFrozen: true },
    academicTerm: [termOn(new Date())],
    enumeration: [
      {
        id: 'izwj3d',
        name: 'Alphabet',
        type: 'Global',
        description: 'These are the letters of the English Language',
        data: [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'],
      },
      {
        id: 'q0tn6',
        name: 'Roman Numerals',
        type: 'Global',
        description: 'The Roman Numerals usually used in defining standard at school',
        data: roman,
      },
      {
        id: 'rzv3xj6',
        name: 'Decimal',
        type: 'Global',
        description: 'These are decimal numerals of the English Language',
        data: Array.from({ length: 10 }, (_, index) => String(index + 1)),
      },
    ],
  }) satisfies Definitions
