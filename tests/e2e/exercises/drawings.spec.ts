/*
 * Puts drawings written in many different ways into demo exercises and checks that their regions
 * can be painted, that lines run from box to box, and that nothing inside a drawing is run or
 * fetched. The drawings are built here as text and written into the media folder of a server of
 * their own. A test then only swaps the file name in the content of an exercise, opens it in the
 * viewer and plays it. Regions and boxes are pressed by the id they have in the drawing.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { whoEatsWhat } from '../../../server/demo/assets/drawings/lines-who-eats-what'
import { littleHouse } from '../../../server/demo/assets/drawings/paint-the-little-house'
import { expect, test as base } from '../school'
import { startSiteServer } from '../site-server'

const svg = (attributes: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>${content}</svg>`

/** Pictures with a red roof and a blue door, as drawing programs write them. */
const houses: Record<string, string | Buffer> = {
  'a font of its own, and colours in a sheet.svg': svg(
    'viewBox="0 0 40 30"',
    `<style><![CDATA[@font-face{font-family:Own;src:url("data:font/woff;base64,AAAA")} .a{fill:red} .a ~ .b{fill:blue}]]></style>
    <path class="paintsource a" id="roof" fill="#000" d="M0 10h20v9H0z"/><path class="b paintsource" id="door" d="M20 20h9v9h-9z"/>`,
  ),
  'entities, prefixes and links.svg': `<?xml version="1.0"?><!DOCTYPE svg [<!ENTITY st0 "fill:red;"><!ENTITY ns "http://www.w3.org/2000/svg">]>
    <s:svg xmlns:s="&ns;" xmlns:l="http://www.w3.org/1999/xlink" viewBox="0 0 40 30"><s:defs><s:path id="square" d="M20 20h9v9h-9z"/></s:defs>
    <s:a l:href="#elsewhere"><s:path class="paintsource" id="roof" style="&st0;" d="M0 10h20v9H0z"/></s:a>
    <s:use class="paintsource" id="door" l:href="#square" fill="blue"/></s:svg>`,
  'millimetres.svg': svg(
    'width="210mm" height="100mm"',
    `<filter id="f"><feDropShadow dx="2"/></filter><rect class="paintsource" id="roof" width="90mm" height="20mm" fill="red" filter="url(#f)"/>
    <rect class="paintsource" id="door" x="180mm" y="70mm" width="20mm" height="30mm" fill="blue"/>`,
  ),
  'groups and words.svg': svg(
    'viewBox="0 0 40 30"',
    `<g class="paintsource" id="roof"><g><g fill="red"><path d="M0 10h20v9H0z"/><text x="2" y="17" font-size="4">roof</text></g></g></g>
    <g class="paintsource" id="door" fill="blue"><text x="2" y="28" font-size="9">door</text></g>`,
  ),
  'WINDOW.SVG': Buffer.from(
    `\uFEFF${svg(
      'width="100%" height="100%"',
      `<g class="paintsource" id="roof"><path d="M0 10h20v9H0z" fill="red"/></g>
      <path class="paintsource" id="door" d="M2000 1500h900v900h-900z" style="fill:blue" fill="red"/>`,
    )}`,
    'utf16le',
  ),
}

/**
 * Names ending in .test are reserved and belong to nobody, so a request that did get out would
 * reach no real site.
 */
const AWAY = 'http://elsewhere.test'
/**
 * Leaves a trace that can be read from outside: the title of the page.
 */
const caught = "document.title='caught'"
/**
 * Each address ends in a number of its own, so a failure shows which way was taken. Some are
 * written with escapes or split by a tag, where a plain search for url( finds nothing. The region
 * called kept has to survive, because the test paints it.
 */
const hostile = svg(
  `xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 40 30" onload="${caught}"`,
  `<script>${caught}</script>
  <style>@import "${AWAY}/1"; #kept{fill:lime} svg{background:\\75rl(${AWAY}/2)} @media all{svg{mask:url(${AWAY}/3)}}</style>
  <style>@im&#112;ort "${AWAY}/4";</style><style>svg{background:u<script/>rl(${AWAY}/5)}</style>
  <style>svg{--a:\\75 rl(${AWAY}/6);background:var(--a)} rect{background:image-set("${AWAY}/7" 1x)}</style>
  <image href="${AWAY}/8" width="9" height="9"/><image xlink:href="${AWAY}/9" width="9" height="9"/>
  <image width="9" height="9"><set attributeName="href" to="${AWAY}/10"/><animate attributeName="href" values="${AWAY}/11"/></image>
  <rect width="9" height="9" fill="url(${AWAY}/12#a)" style="mask:u\\72l('${AWAY}/13#a')"/><use href="${AWAY}/14#a"/>
  <foreignObject width="9" height="9"><img xmlns="http://www.w3.org/1999/xhtml" src="${AWAY}/15" onerror="${caught}"/></foreignObject>
  <a href="javascript:${caught}"><rect class="paintsource" id="kept" x="20" width="20" height="20" onclick="${caught}"/></a>`,
)

/**
 * The attributes are what the exercise looks for, the size is the measures of the box. Kept apart,
 * they can be put on different elements.
 */
type Box = (id: string, attributes: string, size: string) => string

/** A cow on the left, and on the right the grass that belongs to it. */
function meadow(width: number, box: Box) {
  // All measures are shares of the width, so the picture looks the same in any unit. At a width of
  // 24 the boxes are 6 by 4.8, the cow starts at y 6 and the grass at x 16.8.
  const size = `width="${width / 4}" height="${width / 5}"`
  const cow = box('cow', 'class="drawsource" data-ans="grass" id="cow"', `y="${width / 4}" ${size}`)
  const grass = box('grass', 'class="drawdestination" id="grass"', `x="${width * 0.7}" ${size}`)
  return svg(`id="svg" viewBox="0 0 ${width} ${width / 2}"`, cow + grass)
}

const plain: Box = (_id, attributes, size) => `<rect ${attributes} ${size}/>`
/**
 * The attributes sit on the rectangle itself, on a group, on a copy made by use, or around words,
 * and the width runs from 24 to 21 000 units.
 */
const meadows = {
  'tiny.svg': meadow(24, plain),
  'huge.svg': meadow(21000, plain),
  'groups.svg': meadow(99, (_id, attributes, size) => `<g><g ${attributes}><g><rect ${size} fill="none"/></g></g></g>`),
  'copies.svg': meadow(
    99,
    (id, attributes, size) => `<defs><rect id="${id}-box" ${size}/></defs><use href="#${id}-box" ${attributes}/>`,
  ),
  'words.svg': meadow(
    99,
    (id, attributes, size) =>
      `<g ${attributes}><svg ${size}><text x="12.4" y="12" font-size="6" text-anchor="middle">${id}</text></svg></g>`,
  ),
}

const files = { ...houses, ...meadows, 'hostile.svg': hostile }

/**
 * Replaces the server of the school tests. With the scope of a worker it is started once and
 * shared by the tests that this worker runs.
 */
const test = base.extend<object, { server: string }>({
  server: [
    async ({ serverSettings }, use) => {
      const { address, stop } = await startSiteServer(
        'node dist/server/main.js',
        serverSettings,
        async ({ DATA_FOLDER }) => {
          const folder = join(DATA_FOLDER, 'media/image')
          // With recursive set, missing parent folders are made too, and a folder that exists is
          // no error.
          await mkdir(folder, { recursive: true })
          for (const [name, content] of Object.entries(files)) await writeFile(join(folder, name), content)
        },
      )
      await use(address)
      // What stands after use() runs when the worker is done with its tests.
      await stop()
    },
    { scope: 'worker', timeout: 120_000 },
  ],
})

/** The exercise with another picture. */
async function tryOut(page: Page, { content }: typeof littleHouse, image: string) {
  // Only the first file name is replaced, and as the pattern matches no slash, a path in front of
  // it stays.
  const changed = JSON.stringify(content).replace(/[\w-]+\.svg/, image)
  // The viewer is opened once; for the next picture it is enough to change the text.
  if (!page.url().endsWith('cbtViewer')) await page.goto('/#/cbtViewer')
  // Emptied first, so the field changes even if the same content is put in twice.
  for (const text of ['', changed]) await page.getByLabel('Please input json').fill(text)
}

/** Each region in the colour that stands at its place in the palette: at once everything is right. */
async function paint(page: Page, image: string, ...regions: string[]) {
  await tryOut(page, littleHouse, image)
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  for (const [place, region] of regions.entries()) {
    // Places count from 0 and the names of the colours from 1: roof gets Colour 1, door gets
    // Colour 2.
    await press(`Colour ${place + 1}`)
    await press(region)
  }
  await press('Submit (1 of 3)')
  await expect(page.getByText('Correct answer!')).toBeVisible()
  await press('OK')
}

test('drawings are seen whole and painted in the colours that are seen, whichever program wrote them', async ({
  page,
  signIn,
}) => {
  await signIn('trainer1')
  for (const name of Object.keys(houses)) {
    await test.step(name, () => paint(page, name, 'roof', 'door'))
  }
})

test('a line is drawn from box to box, whichever program wrote the drawing, and in whatever unit', async ({
  page,
  signIn,
}) => {
  await signIn('trainer1')
  for (const name of Object.keys(meadows)) {
    await tryOut(page, whoEatsWhat, name)
    // The first press chooses where the line starts, the second where it ends.
    for (const box of ['cow', 'grass']) await page.getByRole('button', { name: box, exact: true }).click()
    const line = page.getByRole('button', { name: 'Line 1' }).locator('line').first()
    // Left and right are taken as shares of the drawing's width, so its size on the screen does
    // not matter. Without a drawing around the line the width would be 0, and the checks below
    // would fail.
    const ends = await line.evaluate((seen) => {
      const { left, right, top } = seen.getBoundingClientRect()
      const drawing = (seen as SVGElement).ownerSVGElement?.getBoundingClientRect() ?? new DOMRect()
      return {
        left: (left - drawing.left) / drawing.width,
        right: (right - drawing.left) / drawing.width,
        top: top - drawing.top,
      }
    })
    // The middles of the boxes: the cow begins at 0 and is a quarter wide, which gives 0.125; the
    // grass begins at 0.7, which gives 0.825. One digit allows 0.05 either way.
    expect(ends.left).toBeCloseTo(0.125, 1)
    expect(ends.right).toBeCloseTo(0.825, 1)
    // The grass touches the upper edge, so a line that ends in its middle has to begin somewhat
    // below that edge.
    expect(ends.top).toBeGreaterThan(0)
    // Under the pointer it is thicker.
    await page.mouse.move(0, 0)
    // The same 3px for a drawing 24 units wide and one of 21 000.
    await expect(line).toHaveCSS('stroke-width', '3px')
  }
})

test('a drawing runs nothing and asks no address, also without the policy of the page', async ({
  browser,
  baseURL,
  signIn,
}) => {
  // Without the policy of the page, only the handling of the drawing itself can stop a script or a
  // request. The usual page keeps its policy, so signIn is given this one.
  const page = await browser.newPage({ baseURL, bypassCSP: true })
  const asked: string[] = []
  // Listens from before the sign-in, so no request of the page is missed.
  page.on('request', (request) => void (request.url().startsWith(AWAY) && asked.push(request.url())))
  try {
    await signIn('trainer1', page)
    await paint(page, 'hostile.svg', 'kept')
    expect(await page.title()).not.toBe('caught')
  } finally {
    // This page was opened by hand, so the test has to close it, also after a failure.
    await page.close()
  }
  // Compared after closing, so requests made up to the end are counted too.
  expect(asked).toEqual([])
})
