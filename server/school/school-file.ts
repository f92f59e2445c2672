/*
 * Reads the JSON file that describes a school, checks it against a schema and hands it on with all
 * optional parts filled in. Errors name the file by its last path part only, and tell a missing
 * file from one that cannot be read.
 */
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { BadRequest, NotFound } from '@feathersjs/errors'
import { type Static, Type } from '@feathersjs/typebox'
import { builtInRoles } from '@records/people/built-in-roles'
import { Customer, SiteProduct } from '@records/school/site-config'
import { checkValue } from '../database/records'
import { parseJson } from '../files/json-file'
import type { Settings } from '../settings'

/**
 * The fields after the spread replace those of Customer, so the file is held to stricter patterns
 * here. Permissions may be listed only under the built-in role titles.
 */
const SchoolFile = Type.Object({
  customerInfo: Type.Object({
    ...Customer.properties,
    customer_uuid: Type.String({ pattern: '^[\\w-]+$' }),
    customerName: Type.String({ minLength: 1 }),
    licenceAlias: Type.String({ pattern: '^[\\w.-]+$' }),
  }),
  productInfo: SiteProduct,
  userDefination: Type.Optional(Type.Object({})),
  userPermissions: Type.Optional(
    Type.Record(Type.String(), Type.Array(Type.String()), { propertyNames: { enum: builtInRoles } }),
  ),
  /** By which the school's own server proves itself to the hosted one; "" = none. */
  siteKey: Type.Optional(Type.String()),
  partnerInfo: Type.Optional(
    Type.Object({ app_key: Type.String(), app_token: Type.String(), is_active: Type.Boolean() }),
  ),
})
/**
 * Required holds because readSchoolFile supplies a value for each optional part.
 */
export type SchoolFile = Required<Static<typeof SchoolFile>>

const SHORTEST_KEY = 24

/** Read at each use, so that a file that was put there or mended needs no restart. */
export async function readSchoolFile({ schoolFile }: Pick<Settings, 'schoolFile'>): Promise<SchoolFile> {
  const name = basename(schoolFile)
  const text = await readFile(schoolFile, 'utf8').catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT') throw new BadRequest(`The server may not read ${name}.`)
    throw new NotFound(
      `The school's file ${name} is missing. It goes into the server's data folder, or where the setting SCHOOL_FILE says. ` +
        'Copy examples/school.json and fill it in.',
    )
  })
  // Some editors put a mark in front.
  const written: Static<typeof SchoolFile> = parseJson(name, text.replace('\uFEFF', ''))
  checkValue(SchoolFile, written, name)
  const { customerInfo, siteKey } = written
  // An empty or absent key passes, as it means that there is none; one of 23 characters is
  // refused.
  if (siteKey && siteKey.length < SHORTEST_KEY) {
    throw new BadRequest(`${name}/siteKey must have at least ${SHORTEST_KEY} characters.`)
  }
  // The defaults come first, so that whatever the file says wins. A partnerInfo in the file
  // replaces the default as a whole, which is why the schema asks for all three of its fields. The
  // alias is put in capitals last: "green-1" becomes "GREEN-1".
  return {
    userDefination: {},
    userPermissions: {},
    siteKey: '',
    partnerInfo: { app_key: '', app_token: '', is_active: false },
    ...written,
    customerInfo: { ...customerInfo, licenceAlias: customerInfo.licenceAlias.toUpperCase() },
  }
}
