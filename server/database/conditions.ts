import { BadRequest } from '@feathersjs/errors'
import { checkConditions } from './bounds'
import { columnValue } from './column-values'
import { allOf, anyOf, column, json, raw, type Sql, sql } from './sql'
import type { ColumnType, Table } from './tables'

/** Conditions as a client sends them: columns with values, lists or operators. */
export type Conditions = Record<string, unknown>

/** Conditions as SQL. Only the columns of the table and the operators below can be named, and every value is bound. */
export function whereOf(table: Table, conditions: Conditions): Sql {
  if (typeof conditions !== 'object' || conditions === null) throw new BadRequest('A condition is missing')
  checkConditions(conditions)
  return allOf(
    sentEntries(conditions).map(([name, value]) => {
      if (name === '$or') return anyOf(listOf(value).map((one) => whereOf(table, one as Conditions)))
      const type = typeOf(table, name)
      // Elsewhere the search would read every exercise or every answer of the school, letter by letter.
      if (type === 'jsonb' && name !== 'name' && JSON.stringify(value).includes('"$iLike":')) {
        throw new BadRequest(`$iLike is not possible on ${name}`)
      }
      if (type === 'jsonb') return jsonCondition(column(name), value, comparedAs(table, name))
      if (!isOperators(value)) return equals(name, type, value)
      return allOf(Object.entries(value).map(([operator, operand]) => compare(name, type, operator, operand)))
    }),
  )
}

function equals(name: string, type: ColumnType, value: unknown): Sql {
  if (value === null) return sql`${column(name)} IS NULL`
  if (!Array.isArray(value)) return sql`${column(name)} = ${columnValue(type, value)}`
  return sql`${column(name)} = ANY(${value.map((one) => columnValue(type, one))}::${raw(type)}[])`
}

const comparisons = new Map([
  ['$ne', '<>'],
  ['$gt', '>'],
  ['$gte', '>='],
  ['$lt', '<'],
  ['$lte', '<='],
])

function compare(name: string, type: ColumnType, operator: string, operand: unknown): Sql {
  if (operator === '$in') return equals(name, type, listOf(operand))
  if (operator === '$ne' && operand === null) return sql`${column(name)} IS NOT NULL`
  if (operator === '$iLike' && type === 'text') return sql`${column(name)} ILIKE ${patternFor(name, operand)}`
  if (operator === '$like' && name === 'belongs_to') return isWithin(String(operand))
  if (operator === '$like' && type === 'text') return sql`${column(name)} LIKE ${patternFor(name, operand)}`
  const sign = comparisons.get(operator)
  if (!sign) throw new BadRequest(`${operator} is not possible on ${name}`)
  return sql`${column(name)} ${raw(sign)} ${columnValue(type, operand)}`
}

const MOST_LETTERS_SEARCHED = 500

/** One "%" at the start and one at the end stand for any text; other signs, and all of a user name, for themselves. */
function patternFor(name: string, operand: unknown): string {
  if (String(operand).length > MOST_LETTERS_SEARCHED) throw new BadRequest('This search text is too long')
  const wildcards = name === 'username' ? /^()(.*)()$/s : /^(%?)(.*?)(%?)$/s
  const [, start = '', text = '', end = ''] = wildcards.exec(String(operand)) ?? []
  return start + text.replace(/[\\%_]/g, '\\$&') + end
}

/** "X%": class X and those below it, but not a sibling whose id begins with the same letters. */
function isWithin(pattern: string): Sql {
  const id = pattern.replace(/%$/, '')
  return sql`(belongs_to = ${id} OR starts_with(belongs_to, ${`${id}_`}))`
}

/** `value` at a place inside of a JSON column: contained as a whole, but for the keys that carry operators. */
function jsonCondition(place: Sql, value: unknown, wholly = place): Sql {
  if (value === null) return sql`${place} IS NULL`
  if (isOperators(value)) {
    return allOf(Object.entries(value).map(([operator, operand]) => compareJson(place, operator, operand, wholly)))
  }
  if (typeof value !== 'object' || Array.isArray(value)) return sql`${place} @> ${json(value)}`
  const entries = sentEntries(value)
  return allOf([
    sql`${place} @> ${json(Object.fromEntries(entries.filter(([, inner]) => !isOperators(inner))))}`,
    ...entries
      .filter(([, inner]) => isOperators(inner))
      .map(([key, inner]) => jsonCondition(sql`(${place} -> ${key})`, inner)),
  ])
}

function compareJson(place: Sql, operator: string, operand: unknown, wholly: Sql): Sql {
  if (operator === '$contains') return sql`${place} @> ${json(operand)}`
  if (operator === '$in') return sql`${wholly} = ANY(${listOf(operand).map((one) => JSON.stringify(one))}::jsonb[])`
  if (operator === '$or') return anyOf(listOf(operand).map((one) => jsonCondition(place, one)))
  if (operator === '$ne' && operand === null) return sql`${place} IS NOT NULL`
  if (operator === '$iLike') return sql`${place} #>> '{}' ILIKE ${patternFor('', operand)}`
  throw new BadRequest(`${operator} is not possible there`)
}

/**
 * The column that stands for another where whole values are compared, counted or grouped. The media player names a
 * medium in the context of its logs; `context_key` names the task, as the other players do.
 */
export function comparedAs(table: Table, name: unknown): Sql {
  typeOf(table, name)
  return column(table.name === 'user_logs' && name === 'context' ? 'context_key' : String(name))
}

function typeOf({ columns }: Table, name: unknown): ColumnType {
  const type = typeof name === 'string' && Object.hasOwn(columns, name) ? columns[name] : undefined
  if (!type) throw new BadRequest(`There is no column ${name}`)
  return type
}

/** What has no value vanishes on the way from a client, and so it does here. */
const sentEntries = (values: object) => Object.entries(values).filter(([, value]) => value !== undefined)

export function isOperators(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.keys(value).some((key) => key.startsWith('$'))
}

function listOf(value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  throw new BadRequest('A list is missing')
}
