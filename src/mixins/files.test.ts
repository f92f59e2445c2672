/*
 * Checks csvText on single rows: empty cells, quoting, an apostrophe before formula signs in texts
 * but not in numbers, and tabs as separator.
 */
import { expect, test } from 'vitest'
import { csvText } from './files'

test.each([
  [['Asha Rao', 0.5, -1, null], ',', 'Asha Rao,0.5,-1,\n'],
  [['Rao, Asha', 'the "best"', 'two\nlines'], ',', '"Rao, Asha","the ""best""","two\nlines"\n'],
  [['=1+1', '+91', '-x', '@a,b'], ',', `'=1+1,'+91,'-x,"'@a,b"\n`],
  [['Rao, Asha', 'a\tb'], '\t', 'Rao, Asha\t"a\tb"\n'],
] as const)('%j keeps its columns and runs nothing', (cells, separator, text) => {
  expect(csvText([[...cells]], separator)).toBe(text)
})
