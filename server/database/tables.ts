import { type TObject, type TProperties, type TSchema, Type } from '@feathersjs/typebox'
import { Asset } from '@records/content/asset'
import { Assignment } from '@records/work/assignment'
import { ContactVerification } from '@records/people/contact-verification'
import { DefRecord } from '@records/school/def-record'
import { MediaItem } from '@records/content/media-item'
import { Permission } from '@records/people/permission'
import { Product } from '@records/content/product'
import { Role } from '@records/people/role'
import { DateTime, Nullable } from '@records/stored'
import { Removal } from '@records/removal'
import { Task } from '@records/work/task'
import { Upload } from '@records/work/upload'
import { User } from '@records/people/user'
import { UserLog } from '@records/work/user-log'
import { UserProfile } from '@records/people/user-profile'
import { UserRole } from '@records/people/user-role'
import { WordEntry } from '@records/content/word-entry'

export type ColumnType = 'text' | 'integer' | 'boolean' | 'timestamptz' | 'date' | 'jsonb'

/** When the parts of a record last changed; explained in changes/merge-parts.ts. */
const timed = { changed_at: Type.Record(Type.String(), Type.Integer({ minimum: 0, maximum: 8.64e15 })) }

export interface Table {
  name: string
  /** What clients may name in queries. */
  columns: Record<string, ColumnType>
  /** Columns that never leave the server. */
  secret: Record<string, ColumnType>
  /** Any of the columns, each with a value that it may have. */
  schema: TSchema
}

/**
 * The tables of the database, made from the records: a new record or field is there at the next start.
 * What a record cannot say (indexes, columns that are renamed) stands in migrations.ts.
 */
export const tables = {
  assets: table('assets', Asset),
  assignment: table('assignment', Assignment, {
    ...timed,
    /** The first start, where it was moved after it had come. */
    begun_at: DateTime,
  }),
  defs: table('defs', DefRecord, {
    ...timed,
    /** Digests of the keys by which a school's partner, and the school's own server, prove themselves. */
    partner_digest: Type.String(),
    site_key_digest: Type.String(),
  }),
  media: table('media', MediaItem, {
    sha256: Type.String(),
    /** Where a missing file is copied from. */
    origin: Type.String(),
  }),
  permissions: table('permissions', Permission, timed),
  products: table('products', Product, {
    /** Which assets, words and media belong to this version. */
    contents: Type.Object({}),
  }),
  removals: table('removals', Removal),
  roles: table('roles', Role, timed),
  tasks: table('tasks', Task, timed),
  uploads: table('uploads', Upload),
  user_logs: table('user_logs', UserLog, timed),
  user_profile: table('user_profile', UserProfile, timed),
  user_roles: table('user_roles', UserRole, timed),
  users: table('users', User, {
    ...timed,
    password: Nullable(Type.String()),
    /** Hashes, one for each of the security questions. */
    recovery_answers: Type.Array(Nullable(Type.String())),
    /** Sessions of an earlier round have ended. */
    session_round: Type.Integer(),
    /** In the live class. */
    hand_raised: Type.Boolean(),
  }),
  verification: table('verification', ContactVerification, {
    code_hash: Type.String(),
    /** The e-mail address or the number that the code was sent to. */
    address: Type.String(),
    /** Wrong ones. */
    tries: Type.Integer(),
    /** The right code has been entered. */
    matched: Type.Boolean(),
  }),
  words: table('words', WordEntry),
}

function table(name: string, schema: TObject, secret: TProperties = {}): Table {
  const { properties } = schema
  const all = Type.Partial(Type.Object({ ...properties, ...secret }))
  return { name, columns: columnTypes(properties), secret: columnTypes(secret), schema: all }
}

function columnTypes(properties: TProperties) {
  return Object.fromEntries(Object.entries(properties).map(([name, schema]) => [name, columnType(schema)]))
}

function columnType(schema: TSchema): ColumnType {
  const known = (schema.anyOf as TSchema[] | undefined)?.find(({ type }) => type !== 'null') ?? schema
  if (known.format === 'date-time') return 'timestamptz'
  if (known.format === 'date') return 'date'
  if (known.type === 'string') return 'text'
  return known.type === 'integer' || known.type === 'boolean' ? known.type : 'jsonb'
}
