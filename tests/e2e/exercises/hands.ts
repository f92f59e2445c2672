import { expect, type Locator, type Page } from '@playwright/test'

export type Hands = ReturnType<typeof handsOf>

/**
 * A learner's hands, with a mouse or with a finger. Controls are named as a screen reader says them. `rest` is waited
 * for after every press.
 */
export function handsOf(page: Page, hasTouch: boolean, rest?: () => Promise<unknown>) {
  const main = page.getByRole('main')

  function control(name: string, within: Locator | Page = page): Locator {
    const [button, ...others] = (['button', 'radio', 'checkbox'] as const).map((role) =>
      within.getByRole(role, { name, exact: true }),
    )
    return others.reduce((either, other) => either.or(other), button as Locator).first()
  }

  let nextTap = 0
  async function tap(found: Locator, how?: { force: boolean }) {
    await page.waitForTimeout(Math.max(0, nextTap - Date.now()))
    await found.tap(how)
    nextTap = Date.now() + PACE
  }

  const touch = (found: Locator, how?: { force: boolean }) => (hasTouch ? tap(found, how) : found.click(how)).then(rest)

  async function press(...names: string[]) {
    for (const name of names) await touch(control(name))
  }

  /** Again and again at one spot, whatever comes there. `pause` is in milliseconds. */
  async function pressOn(name: string, times: number, pause: number) {
    const { x, y } = await middleOf(control(name))
    for (let clickCount = 1; clickCount <= times; clickCount++) {
      if (hasTouch) await page.touchscreen.tap(x, y)
      else {
        await page.mouse.move(x, y)
        await page.mouse.down({ clickCount })
        await page.mouse.up({ clickCount })
      }
      await page.waitForTimeout(pause)
    }
  }

  /** As many do with everything. A dialog comes up between the two presses. */
  const pressTwice = (name: string) => pressOn(name, 2, 100)

  async function judge(...judgements: [statement: string, label: string][]) {
    for (const [statement, label] of judgements) {
      await touch(control(label, main.getByRole('group', { name: statement, exact: true })))
    }
  }

  async function write(...texts: string[]) {
    for (const [place, text] of texts.entries()) await main.getByRole('textbox').nth(place).fill(text)
  }

  async function select(...words: string[]) {
    for (const [place, word] of words.entries()) await main.getByRole('combobox').nth(place).selectOption(word)
  }

  /** With several targets, it is held over each and let go on the last. */
  async function dragOnto(dragged: Locator, ...targets: Locator[]) {
    const from = await middleOf(dragged)
    const way: Point[] = []
    for (const target of targets) way.push(await middleOf(target))
    await (hasTouch ? dragByFinger : dragByMouse)(page, from, way)
  }

  async function drag(...moves: [tile: string, place: string][]) {
    for (const [tile, place] of moves) {
      const target = main.getByRole('group', { name: place, exact: true })
      await dragOnto(control(tile), target)
      await expect(target).toContainText(tile)
    }
  }

  async function speak(item = 0) {
    await touch(page.getByText('Record', { exact: true }).nth(item))
    const stop = page.getByText('Stop', { exact: true })
    // A busy machine opens the microphone late.
    await stop.waitFor()
    await page.waitForTimeout(700)
    await touch(stop)
  }

  return { page, main, hasTouch, touch, press, pressOn, pressTwice, judge, write, select, drag, dragOnto, speak }
}

/** Milliseconds that a person needs from one tap to the next. */
const PACE = 350

/** Milliseconds that a tile needs to find its place under the pointer. */
const LANDING = 100

interface Point {
  x: number
  y: number
}

/** Near the middle: exactly on it, a tile could not tell on which side of another it is meant to lie. */
async function middleOf(element: Locator): Promise<Point> {
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  return { x: x + width * 0.6, y: y + height * 0.6 }
}

async function dragByMouse(page: Page, from: Point, way: Point[]) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  for (const to of way) await page.mouse.move(to.x, to.y, { steps: 10 })
  await page.waitForTimeout(LANDING)
  await page.mouse.up()
}

async function dragByFinger(page: Page, start: Point, way: Point[]) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [start] })
  for (const [leg, to] of way.entries()) {
    const from = way[leg - 1] ?? start
    for (let step = 1; step <= 10; step++) {
      const point = { x: from.x + ((to.x - from.x) * step) / 10, y: from.y + ((to.y - from.y) * step) / 10 }
      await browser.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] })
    }
  }
  await page.waitForTimeout(LANDING)
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
