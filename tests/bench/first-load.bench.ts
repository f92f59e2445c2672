/*
 * Adds up the JavaScript that arrives on two ways through the site: up to the sign-in form, and
 * from the dashboard to a learner's page. Response bodies are gathered as promises while the page
 * runs and awaited at the end. The sums are reported, not asserted.
 */
import { gzipSync } from 'node:zlib'
import { test } from '../e2e/school'
import { choose, press, sees } from '../e2e/steps/screen'
import { found } from './results'

test("The first load's JavaScript, up to the usable sign-in form", async ({ page }) => {
  const scripts: Promise<Buffer>[] = []
  page.on('response', (response) => {
    if (response.headers()['content-type']?.includes('javascript')) scripts.push(response.body())
  })
  // So that nothing comes ahead for the screens after the form.
  await page.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { saveData: true } }))
  await page.goto('/')
  // Filling waits until the field can be edited, which marks the form as usable and ends the
  // measurement.
  await page.getByLabel('Password').fill('green-1234')
  // Each script is compressed by itself and the sizes are added, as each travels as a response of
  // its own.
  const bytes = (await Promise.all(scripts)).reduce((sum, script) => sum + gzipSync(script).length, 0)
  found(`${(bytes / 1024).toFixed(0)} KiB gzip (aim: 150)`)
})

test("A teacher's way from the dashboard to a learner's page: its JavaScript", async ({ page, signIn }) => {
  await signIn('trainer1')
  // The dashboard's own scripts must have arrived before the listener is set, or they would count
  // towards the way.
  await page.waitForLoadState('networkidle')
  const scripts: Promise<Buffer>[] = []
  page.on('response', (response) => {
    const isOfScreens = !response.url().includes('echarts')
    if (isOfScreens && response.headers()['content-type']?.includes('javascript')) scripts.push(response.body())
  })
  await press(page, 'Users', 'Learner')
  await choose(page, 'Select Class', 'IV-A')
  await press(page, 'Go')
  await page.getByRole('button', { name: 'Aarav Kulkarni' }).click()
  await sees(page, 'Contact details')
  const bytes = (await Promise.all(scripts)).reduce((sum, script) => sum + gzipSync(script).length, 0)
  found(`${(bytes / 1024).toFixed(0)} KiB gzip (aim: 30)`)
})
