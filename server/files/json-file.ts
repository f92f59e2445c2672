import { BadRequest } from '@feathersjs/errors'

const text = String.raw`"(?:[^"\\\x00-\x1f]+|\\(?:["\\/bfnrt]|u[\da-fA-F]{4}))*"`
const value = String.raw`[[{]|${text}|-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?|true|false|null`
const next = (signs: string) => new RegExp(String.raw`\s*(${signs})`, 'y')

/** What may come next in a file of JSON. */
const expected = {
  value: next(value),
  entry: next(String.raw`${value}|\]`),
  field: next(String.raw`${text}\s*:`),
  fieldOrEnd: next(String.raw`${text}\s*:|}`),
  afterEntry: next(String.raw`,|\]`),
  afterField: next(',|}'),
  nothing: next('(?!)'),
}

/** Where a text stops being JSON: the ends of what is right before it, and of what is wrong. */
function findFault(json: string): [number, number] {
  const open: string[] = []
  let place = 0
  let pattern = expected.value
  for (;;) {
    pattern.lastIndex = place
    const sign = pattern.exec(json)?.[1]
    if (!sign) return [place, place + (/\s*/y.exec(json.slice(place))?.[0].length ?? 0)]
    place = pattern.lastIndex
    if (sign === '[' || sign === '{') open.push(sign)
    if (sign === ']' || sign === '}') open.pop()
    const isInList = open.at(-1) === '['
    if (sign === '[') pattern = expected.entry
    else if (sign === '{') pattern = expected.fieldOrEnd
    else if (sign.endsWith(':')) pattern = expected.value
    else if (sign === ',') pattern = isInList ? expected.value : expected.field
    else if (open.length) pattern = isInList ? expected.afterEntry : expected.afterField
    else pattern = expected.nothing
  }
}

/** Refuses what is no JSON, and says in which line. The parser's own message often has no place, and may quote keys. */
export function parseJson(file: string, json: string) {
  try {
    return JSON.parse(json)
  } catch {
    const lineOf = (place: number) => json.slice(0, place).split('\n').length
    const lines = [...new Set(findFault(json).map(lineOf))]
    throw new BadRequest(`${file} is not valid JSON: see line${lines[1] ? 's' : ''} ${lines.join(' and ')}.`)
  }
}
