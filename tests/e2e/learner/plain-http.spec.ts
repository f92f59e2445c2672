/*
 * Plays an assignment from a plain http address under a host name of its own, where the browser
 * gives a page no microphone. The options below turn that name into the local server before the
 * test opens anything. The test then goes past the recording exercise and finishes the other two.
 */
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { handsOf } from '../exercises/hands'
import { expect, test } from '../play'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

// To a browser, only `localhost` is as safe as a certificate.
test.use({
  // Adds the rule to the arguments that are already set, so none of those are lost.
  launchOptions: ({ launchOptions }, use) =>
    use({ ...launchOptions, args: [...(launchOptions.args ?? []), '--host-resolver-rules=MAP lab.school 127.0.0.1'] }),
  baseURL: ({ server }, use) => use(server.replace('localhost', 'lab.school')),
})

test('a school without a certificate comes to the end of an assignment that asks for recordings', async ({
  page,
  play,
  records,
}) => {
  const { press } = handsOf(page, false)
  await play([flyingAnimals, atTheBookshop, flyingAnimals])
  await press('the parrot', 'Submit (1 of 3)', 'OK', 'Next')
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  await page.getByText('Record', { exact: true }).first().click()
  await expect(page.getByText('This page may only record over a secure address')).toBeVisible()
  await press('Next', 'the parrot', 'Submit (1 of 3)', 'OK', 'Finish')
  await expect(page.getByText('Kindly rate your experience')).toBeVisible()
  // Three exercises were given and two records remain: the recording that could not be made leaves
  // none.
  expect((await records()).map(({ outcome }) => outcome.assetType.value)).toEqual(['MC', 'MC'])
})
