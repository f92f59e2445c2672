/*
 * Shows exercises outside homework and checks what becomes of them. The first two tests paste an
 * asset's content as JSON into a viewer, or name its uid in the address, and the last tries an
 * asset from within the task form. The second test starts a site of its own, because it needs one
 * with an asset server set.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { demoAssets } from '../../../server/demo/assets/all'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { makingLemonade } from '../../../server/demo/assets/ordering/rearrange-making-lemonade'
import { byTrain } from '../../../server/demo/assets/pages/group-by-train'
import { aOrAn } from '../../../server/demo/assets/pages/page-a-or-an'
import { cell, page as lesson, texts } from '../../../server/demo/assets/pages/page-parts'
import { expect, test } from '../school'
import { startSiteServer } from '../site-server'
import { field, press, sees } from '../steps/screen'

test.skip(({ isMobile }) => isMobile, 'Authors work at a desk')

async function paste(page: Page, content: object) {
  const box = page.getByLabel('Please input json')
  // Emptied first, so that the box changes even when the same content is pasted twice running.
  await box.fill('')
  await box.fill(JSON.stringify(content))
}

test('the CBT viewer plays every kind of exercise, and asks no asset server unless there is one', async ({
  page,
  signIn,
  request,
}) => {
  await signIn('learner1')
  await page.goto('/#/cbtViewer')
  // A later asset of the same kind replaces the earlier one, so one is played for each kind. The
  // empty default keeps the word undefined out of the key.
  const kinds = new Map(
    demoAssets.map(({ content }) => {
      const { asset_type_alias, asset_subtype = '' } = content.content.info
      return [asset_type_alias + asset_subtype, content]
    }),
  )
  for (const [kind, content] of kinds) {
    await paste(page, content)
    // These two kinds open in the ILT Viewer, the others draw something inside the element of
    // class own. Passing the kind along makes a failure name it.
    const isPage = kind === 'ILT' || kind === 'GRP'
    await expect(isPage ? page.getByText('ILT Viewer') : page.locator('main .own > *').first(), kind).toBeVisible()
  }

  await paste(page, flyingAnimals.content)
  await page.getByText('the parrot').click()
  for (const name of ['Submit (1 of 3)', 'OK', 'Finish']) await page.getByRole('button', { name }).click()
  await page.waitForURL('**/#/assi-list')
  for (const path of [`/api/assetbyuid/${flyingAnimals.asset_uid}`, '/uploads/image/parrot.svg']) {
    expect((await request.get(path)).status()).toBe(404)
  }
})

test('with an asset server, the ILT viewer shows a group by its uid, and runs nothing that an author slipped in', async ({
  browser,
  signIn,
}) => {
  // Whatever runs this changes the title, which the last check reads.
  const trap = 'document.title = "caught"'
  const site = await startSiteServer(
    'node dist/server/main.js',
    { ASSET_SERVER_URL: 'self' },
    async ({ DATA_FOLDER }) => {
      await mkdir(join(DATA_FOLDER, 'media/image'), { recursive: true })
      await writeFile(
        join(DATA_FOLDER, 'media/image/trap.svg'),
        `<svg viewBox="0 0 9 3" onload='${trap}'><script>${trap}</script><style>body { display: none }</style><circle id="body" r="2"/></svg>`,
      )
    },
  )
  // Without the bypass, the browser's content security policy could stop a script that got into
  // the page, and the test would not notice it.
  const page = await browser.newPage({ baseURL: site.address, bypassCSP: true })
  try {
    await page.goto('/')
    await expect(page.getByLabel('User Name')).toBeVisible()
    await page.goto(`/#/iltViewer?uid=${byTrain.asset_uid}&id=2`)
    const picture = page.locator('main img').first()
    await expect(picture).toHaveAttribute('src', /\/uploads\/image\/ticket-office/)
    // A broken picture has a natural width of 0, so this shows that the file itself arrived.
    await expect(picture).toHaveJSProperty('naturalWidth', 640)

    await signIn('trainer1', page)
    await page.goto('/#/iltViewer')
    await paste(page, aOrAn.content)
    await press(page, 'Next')
    await sees(page, 'an umbrella')
    const words = texts(
      `\\u003cimg src="none.png" onerror='${trap}'><span class="ftz-40">Still here</span>`,
      '<div class="steps"><div class="q-subheading">First, look.</div></div>',
    )
    await paste(page, lesson(0, '', [cell(100, '', [...words, { type: 'svg', source: 'trap.svg' }])]).content)
    // If the picture's style rule for body applied to the page, everything would be hidden, this
    // circle too.
    await expect(page.locator('circle#body')).toBeVisible()
    await expect(page.getByText('Still here', { exact: true })).toHaveCSS('font-size', '40px')
    // Room for the arrow before each step.
    await expect(page.getByText('First, look.')).toHaveCSS('padding-left', '45px')
    // Counted after the content has been seen, as an empty page would pass as well.
    await expect(page.locator('main').locator('script, [onerror], [onload]')).toHaveCount(0)
    expect(await page.title()).not.toBe('caught')
  } finally {
    await page.close()
    await site.stop()
  }
})

test('whoever builds a task tries an asset first: sentences are chips there, put in order by presses', async ({
  page,
  signIn,
}) => {
  await signIn('trainer1')
  await press(page, 'Task', 'Add New Task', 'First words', 'Sorting and matching')
  await field(page, 'Step by step').check()
  await page.getByRole('listitem').filter({ hasText: makingLemonade.asset_name }).getByRole('button').click()
  const steps = [
    'First, cut two lemons in half.',
    'Then squeeze their juice into a jug.',
    'Stir until the sugar is gone.',
  ]
  const order = page.getByRole('group', { name: 'Your order' })
  await press(page, ...steps)
  await expect(order.getByRole('button')).toHaveText(steps)
  // Pressing a sentence that is already placed takes it out of the order again.
  await order.getByRole('button', { name: steps[1] }).click()
  await expect(order.getByRole('button')).toHaveText([/lemons/, /Stir/])
})
