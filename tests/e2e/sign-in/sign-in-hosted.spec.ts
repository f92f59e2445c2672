/*
 * With the server in its `hosted` role, the login screen must take its title, background, logo and
 * button colour from the alias behind the @ of the user name, and must report an alias that it
 * does not know.
 */
import { expect, test } from '../school'

test.use({ serverSettings: { SITE_ROLE: 'hosted' } })

test('on the hosted server the screen takes the look of the school that the name belongs to', async ({ page }) => {
  await page.goto('/')
  const school = page.getByRole('heading', { level: 1 })
  const name = page.getByLabel('User Name')
  await expect(school).toHaveText('Your Institute')

  const look = async () => ({
    background: await page.locator('.backimg').getAttribute('src'),
    logo: await page.locator('.logocard img').getAttribute('src'),
    colour: await page
      .getByRole('button', { name: 'Login' })
      .evaluate((button) => getComputedStyle(button).backgroundColor),
  })
  const looks = [await look()]
  for (const [typed, title] of [
    ['x@green', 'Green Valley School'],
    ['x@blue', 'Blue Harbour School'],
  ] as const) {
    await name.click()
    await name.fill(typed)
    // Typing alone changes nothing; leaving the field does. In the second round this also shows
    // that a new name drops the title of the school before.
    await expect(school).toHaveText('Your Institute')
    await name.press('Tab')
    await expect(school).toHaveText(title)
    looks.push(await look())
  }
  // Three looks were collected, the neutral one and two schools, so a set of three means that no
  // two share this part.
  for (const part of ['background', 'logo', 'colour'] as const) {
    expect(new Set(looks.map((each) => each[part])).size, `different ${part}s`).toBe(3)
  }

  await name.fill('x@none')
  await name.press('Tab')
  await expect(page.getByText('Please enter valid school alias')).toBeVisible()
})
