import { readFile } from 'node:fs/promises'
import { type Download, expect } from '@playwright/test'

/** The lines of a CSV file behind the mark by which a spreadsheet knows how its letters are written. */
export async function readCsv(file: Download): Promise<string> {
  const text = await readFile(await file.path(), 'utf8')
  expect(text.charAt(0)).toBe('\uFEFF')
  return text.slice(1)
}
