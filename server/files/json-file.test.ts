/*
 * Checks which lines parseJson names for broken JSON: where the right text ends and where the
 * wrong begins, or one number when both share a line.
 */
import { expect, test } from 'vitest'
import { parseJson } from './json-file'

test.each([
  ['[\n  {"a": 1},\n]', 'lines 2 and 3'],
  ['[{\n  "a": [1, 2,], "b": "c"\n}]', 'line 2'],
  ['{\n  "a": "b"\n  "c": null\n}', 'lines 2 and 3'],
  ['{"a": {},\n}\n', 'lines 1 and 2'],
  ['[\n\n  "a\tb"]', 'lines 1 and 3'],
  ['{"a": 1}\n}', 'lines 1 and 2'],
  ['[{"a": -1.5e3, "b": "\\u0905\\n"', 'line 1'],
  ['', 'line 1'],
])('%j is no JSON in %s', (json, lines) => {
  expect(() => parseJson('assets.json', json)).toThrow(`assets.json is not valid JSON: see ${lines}.`)
})
