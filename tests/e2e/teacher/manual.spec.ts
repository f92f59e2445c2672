/*
 * A manual is an HTML file in the site's data folder, and this test checks that it opens from the
 * lessons of its own level only, and that a script inside it does not run.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from '../school'
import { press } from '../steps/screen'

test.use({ serverSettings: { SITE_ROLE: 'hosted' } })

test('the manual of a level opens beside its lessons, and no other level offers it', async ({ page, site, signIn }) => {
  const manuals = join(site.dataFolder, 'manuals')
  await mkdir(manuals, { recursive: true })
  // The name of the file is that of the level, with an underscore for the blank. The script would
  // change the page's title, which is how the test would notice it.
  await writeFile(
    join(manuals, 'Good_ears.html'),
    '<h2>Before the lesson</h2><script>document.title = "caught"</script>',
  )

  await signIn('trainer1')
  await press(page, 'Course', 'Listen and Speak', 'Good ears', 'Manual')
  await expect(page.getByRole('dialog').getByRole('heading', { name: 'Before the lesson' })).toBeVisible()
  expect(await page.title()).not.toBe('caught')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await press(page, 'Messages')
  // The lessons must be on screen first, because a button is also hidden while nothing has loaded
  // yet.
  await expect(page.getByRole('listitem').getByText('On the telephone')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Manual' })).toBeHidden()
})
