/*
 * Updates one product and uploads another on a demo server, while a learner has homework from the
 * old version. The homework is given first, then the package is written and its next version
 * derived from it, and only then does the in-charge use the update buttons. At the end the learner
 * opens the homework, whose question must still be there.
 */
import { demoAssets } from '../../../server/demo/assets/all'
import { smallPackage, zipOf } from '../../packages'
import { giveHomework } from '../homework'
import { expect, test } from '@playwright/test'
import { signedInCalls } from '../site-calls'
import { startSiteServer } from '../site-server'
import { command, SERVER, signInAs, updateProduct, writeNextVersion } from './new-school'

test.skip(({ isMobile }) => isMobile, 'It changes the products of a server of its own')

let server: Awaited<ReturnType<typeof startSiteServer>> | undefined
test.afterEach(() => server?.stop())

test('the in-charge updates a product and uploads another; a running assignment plays on', async ({ page }) => {
  test.slow()
  const { address, dataFolder } = (server = await startSiteServer(SERVER))
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  const teacher = await signedInCalls(address, 'incharge')
  // The homework has to exist before the update, which removes the first course.
  await giveHomework(teacher, 'learner1', demoAssets.slice(0, 1))
  teacher.close()
  await command({ DATA_FOLDER: dataFolder }, 'demo-package')
  await writeNextVersion(dataFolder)

  await page.goto(address)
  await signInAs(page, 'incharge', 'green-1234')
  // This server was started without a hosted one, so the live source must be refused with a
  // message.
  await updateProduct(page, 'Live')
  await expect(page.locator('.q-notification.bg-negative')).toContainText('knows no hosted server')
  // No newer package of this product lies in the folder. It must stay at 1.0, also after the other
  // one has been updated.
  await updateProduct(page, 'Local', 'Listen and Speak')
  await expect(page.getByText('Product is already up-to-date')).toBeVisible()
  await updateProduct(page, 'Local')
  await expect(page.getByText('Product updated successfully')).toBeVisible()
  await expect(page.getByText('First Steps in English Ver: 2.0')).toBeVisible()
  await expect(page.getByText('Listen and Speak Ver: 1.0')).toBeVisible()
  await press(/^Course/)
  await press('First Steps in English')
  await expect(page.getByRole('button', { name: 'Everyday English' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'First words' })).toHaveCount(0)

  await page.goto(`${address}/#/importProducts`)
  const animals = smallPackage('1.0', ['cow'])
  const upload = (buffer: Buffer) =>
    page.locator('input[type=file]').setInputFiles({ name: 'animals.zip', mimeType: 'application/zip', buffer })
  // The additional entry points out of the package's folder, and the refusal has to name it. The
  // same package without that entry is accepted next.
  await upload(zipOf({ ...animals, '../school.json': '{}' }))
  await expect(page.getByRole('dialog')).toContainText('../school.json lies outside the package.')
  await press('OK')
  await upload(zipOf(animals))
  await expect(page.getByRole('dialog')).toContainText('Product Uploaded Successfully')
  await press('OK')
  await page.waitForURL('**/#/dashboard')
  await page.goto(`${address}/#/importProducts`)
  await press('Product Name')
  // Row 0 holds the headings, so `nth(1)` is the first product after sorting by name.
  await expect(page.getByRole('row').nth(1)).toContainText(/Animals\s*1\.0\s*On the farm/)

  await page.goto(`${address}/#/`)
  await signInAs(page, 'learner1', 'green-1234')
  await press(/^Assignment/)
  await press('Homework of learner1')
  await expect(page.getByText('Which animal can fly?').first()).toBeVisible()
})
