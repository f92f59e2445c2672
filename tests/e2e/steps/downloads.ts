import { readFile } from 'node:fs/promises'
import { type Download, expect } from '@playwright/test'

/** The text of a file. Before that of a CSV file stands the mark by which a spreadsheet knows how letters are written. */
export async function textOf(file: Download): Promise<string> {
  const text = await readFile(await file.path(), 'utf8')
  const isCsv = file.suggestedFilename().endsWith('.csv')
  expect(text.startsWith('\uFEFF')).toBe(isCsv)
  return isCsv ? text.slice(1) : text
}
