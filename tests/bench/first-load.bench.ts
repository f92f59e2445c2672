import { gzipSync } from 'node:zlib'
import { test } from '../e2e/school'
import { found } from './results'

test("The first load's JavaScript, up to the usable sign-in form", async ({ page }) => {
  const scripts: Promise<Buffer>[] = []
  page.on('response', (response) => {
    if (response.headers()['content-type']?.includes('javascript')) scripts.push(response.body())
  })
  // So that nothing comes ahead for the screens after the form.
  await page.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { saveData: true } }))
  await page.goto('/')
  await page.getByLabel('Password').fill('green-1234')
  const bytes = (await Promise.all(scripts)).reduce((sum, script) => sum + gzipSync(script).length, 0)
  found(`${(bytes / 1024).toFixed(0)} KiB gzip (aim: 150)`)
})
