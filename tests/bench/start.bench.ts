import { test } from '@playwright/test'
import { startSiteServer } from '../e2e/site-server'
import { found } from './results'

test('From "npm start" to the first page, with a new demo school', async () => {
  const start = performance.now()
  const { stop } = await startSiteServer('npm start')
  found(`${((performance.now() - start) / 1000).toFixed(1)} s`)
  await stop()
})
