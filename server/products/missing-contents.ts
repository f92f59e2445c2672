/*
 * Collects the files, words and exercises that a package refers to, compares them with the
 * database and the media folders, and prints the absent ones in one warning. Small functions dig
 * the references out of loosely typed content, and `reportMissing` does the lookups. Words and
 * exercises are sought in the tables alone, so the package's own records must be stored before the
 * call, or they would be listed too.
 */
import type { Asset } from '@records/content/asset'
import { ASSET_TYPES } from '@records/content/asset-types'
import type { Store } from '../access/site-server'
import { sql } from '../database/sql'
import { findInstalledFile } from '../files/installed-file'
import { filePlaces } from '../files/places'
import { keepsMedia } from './media-places'
import { type Fields, filesIn, isFields } from './named-files'
import type { ProductPackage } from './product-package'

type Exercise = Pick<Asset, 'asset_name' | 'content'>

/** In these, `words` are uids of words; elsewhere they are texts. */
const typesWithWords = new Set(['AVP', 'SFA', 'SFI', 'WORDGROUP', 'WS', 'WW'])

const typeOf = ({ content }: Exercise) => content.content.info.asset_type_alias

/**
 * Takes a lone value as a list of one. Whatever is no string drops out, so callers may pass
 * undefined or false.
 */
const textsOf = (value: unknown) => [value].flat().filter((entry) => typeof entry === 'string')

/** What stands under this name, however deep. */
function entriesOf(name: string, value: unknown): unknown[] {
  // Lists pass this check as well: their indexes serve as field names, so they are searched like
  // records.
  if (!isFields(value)) return []
  return Object.entries(value).flatMap(([field, entry]) => (field === name ? [entry].flat() : entriesOf(name, entry)))
}

function wordsIn({ content: { content } }: Exercise): string[] {
  const { info, epage } = content
  const rows = info.asset_type_alias === 'WORD' ? epage.options?.content : []
  // Without the check of the type, a `JW` exercise with the texts "two" and "texts" would be said
  // to lack two words.
  const words = typesWithWords.has(info.asset_type_alias) ? entriesOf('words', epage) : []
  // The uid goes first, and `word` stands in where the uid is null or undefined.
  const found = entriesOf('from_wordly', epage).map((word) => isFields(word) && (word.uid ?? word.word))
  return textsOf([rows, words, found].flat())
}

function exercisesIn({ content: { content } }: Exercise): string[] {
  const { info, epage } = content
  const members = info.asset_type_alias === 'GRP' ? epage.options?.content : []
  // An absent list leaves a single undefined here, which `?.` lets through and `textsOf` drops.
  return textsOf([members, epage.options?.reference_assets].flat().map((member) => (member as Fields)?.value))
}

const isKnown = (type: string) => ASSET_TYPES.some((known) => known === type)

/**
 * Says in the server's output what an installed package names and this server does not have, by exercise. An exercise
 * plays without its sound, and files may follow: the package is taken all the same.
 */
export async function reportMissing({ database, settings }: Store, { product, assets, words }: ProductPackage) {
  // Reads the column `uid`, so each query has to give its result that name.
  const uidsOf = async (query: ReturnType<typeof sql>) =>
    new Set((await database.rows<{ uid: string }>(query)).map(({ uid }) => uid))
  // Some of the files may still be on their way.
  const files = await uidsOf(sql`SELECT kind || '/' || file AS uid FROM media`)
  const knownWords = await uidsOf(sql`SELECT uid FROM words`)
  const knownExercises = await uidsOf(sql`SELECT asset_uid AS uid FROM assets`)
  // True for every path if this server keeps no media. Otherwise the disk is searched only for
  // paths that the table lacks.
  const hasFile = async (path: string) =>
    !keepsMedia(settings) ||
    files.has(path) ||
    (await findInstalledFile(filePlaces(settings).media, ...path.split('/'))) !== undefined

  const named = [
    ...assets.map((exercise) => ({
      name: exercise.asset_name,
      files: filesIn(exercise.content),
      others: [
        ...(isKnown(typeOf(exercise)) ? [] : [`the code ${typeOf(exercise)}`]),
        ...wordsIn(exercise).flatMap((uid) => (knownWords.has(uid) ? [] : `the word ${uid}`)),
        ...exercisesIn(exercise).flatMap((uid) => (knownExercises.has(uid) ? [] : `the exercise ${uid}`)),
      ],
    })),
    ...words.map((word) => ({ name: word.word_phrase, files: filesIn(word.content, 'words_media/'), others: [] })),
  ]
  const lines: string[] = []
  for (const { name, files: paths, others } of named) {
    // A set, so that a word used twice in an exercise is listed once.
    const missing = new Set(others)
    for (const { path } of paths) if (!(await hasFile(path))) missing.add(`media/${path}`)
    if (missing.size) lines.push(`  ${name}: ${[...missing].join(', ')}`)
  }
  const { productName, productVersion } = product
  if (lines.length) {
    console.warn(`${productName} ${productVersion} names what neither it nor this server has:\n${lines.join('\n')}`)
  }
}
