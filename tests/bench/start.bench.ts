import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test } from '@playwright/test'
import { startSiteServer } from '../e2e/site-server'
import { found } from './results'

test('From "npm start" to the first page, with a new demo school', async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'first-start-'))
  const start = performance.now()
  // What "npm start" runs: a server behind npm and its shell would outlive the stop.
  const { stop } = await startSiteServer('node scripts/start.mjs', { DATA_FOLDER: dataFolder })
  found(`${((performance.now() - start) / 1000).toFixed(1)} s`)
  await stop()
  await rm(dataFolder, { recursive: true })
})
