/*
 * Checks the start of the application under bad conditions: a browser that lacks something must
 * give a reason instead of the loader, and files lost on the way must be fetched again without
 * help.
 */
import { expect, test } from '../school'

test.skip(({ isMobile }) => isMobile, 'The width makes no difference')

const obstacles = [
  { name: 'a browser that is too old', takeAway: () => Reflect.deleteProperty(Object, 'hasOwn'), reason: 'too old' },
  {
    name: 'a browser that may store nothing',
    // `takeAway` runs inside the page before its own scripts, so it can use nothing from this
    // module. The getter throws as soon as the storage is touched.
    takeAway: () =>
      Object.defineProperty(window, 'localStorage', {
        get() {
          throw new DOMException('Access is denied for this document.', 'SecurityError')
        },
      }),
    reason: 'allow cookies and site data',
  },
]

for (const { name, takeAway, reason } of obstacles) {
  test(`${name} is told so instead of loading for ever`, async ({ page }) => {
    await page.addInitScript(takeAway)
    await page.goto('/')
    await expect(page.getByRole('alert')).toContainText(reason)
    await expect(page.locator('#loader5')).toBeHidden()
  })
}

for (const lost of ['**/assets/index-*.js', '**/assets/index-*.css', '**/{assets,statics}/**']) {
  test(`the application starts though the line broke over ${lost}`, async ({ page }) => {
    let isAway = true
    // Only requests made after `isAway` changes get through. The test does not reload, so the page
    // itself has to ask again.
    await page.route(lost, (route) => (isAway ? route.abort() : route.continue()))
    await page.goto('/')
    isAway = false
    await expect(page.getByLabel('User Name')).toBeVisible()
    // Browsers give the body a margin by default, so zero shows that the stylesheet has arrived
    // too.
    await expect(page.locator('body')).toHaveCSS('margin', '0px')
  })
}
