/*
 * Plays all demo exercises in one run, each answered wrongly first where its recipe has a wrong
 * answer, then rightly, and at the end compares the scores on record. A recipe is found by the
 * asset_name of the exercise and says what to press, write, drag or speak; handsOf turns these
 * words into clicks or taps on the controls of the page. The exercises are played in the order of
 * demoAssets, and each recipe stops just before Submit, which the test presses itself.
 */
import type { Locator, Page } from '@playwright/test'
import { demoAssets } from '../../server/demo/assets/all'
import { accessibilityFaults } from './accessibility'
import { expect, test } from './play'

/**
 * Taken from handsOf itself, so a recipe can use just those hands that exist there.
 */
type Answer = (hands: ReturnType<typeof handsOf>) => Promise<void>

/** How each exercise is answered rightly and wrongly. What people evaluate cannot be wrong. */
const recipes: Record<string, { right: Answer; wrong?: Answer }> = {
  'Which animal can fly?': {
    wrong: ({ press }) => press('the turtle'),
    right: ({ press }) => press('the parrot'),
  },
  'Food that grows on trees': {
    wrong: ({ press }) => press('mangoes', 'onions'),
    right: ({ press }) => press('mangoes', 'coconuts'),
  },
  'One letter is missing': {
    wrong: ({ press }) => press('Before c', 'a'),
    right: ({ press }) => press('After c', 'a', 'After f', 'e', 'After f: e', 'i', 'After g', 'o'),
  },
  'One sound apart': {
    wrong: ({ press }) => press('Show Image', 'Show second image', 'The second is right'),
    right: ({ press }) => press('The first is right', 'sheep', 'The second is right', 'cap', 'The first is right'),
  },
  'Too small, too hot': {
    wrong: ({ press }) => press('tall', 'hot'),
    // Gap 1 gets two tiles in turn: new has to take the place of tall, as tall together with hot
    // is the wrong answer above.
    right: ({ drag }) => drag(['tall', 'Gap 1'], ['new', 'Gap 1'], ['hot', 'Gap 2']),
  },
  'Names begin with a capital letter': {
    wrong: ({ write }) => write('tuesday', 'January'),
    right: ({ write }) => write('Tuesday', 'January'),
  },
  'A story before bed': {
    wrong: ({ drag }) => drag(['night.', 'Your sentence'], ['My', 'Your sentence']),
    right: ({ press }) => press('My', 'grandmother', 'tells', 'us', 'a', 'story', 'every', 'night.'),
  },
  'Ship or sheep?': {
    wrong: ({ judge }) => judge(['ship', 'Recording 1 fits']),
    right: ({ judge }) =>
      judge(['ship', 'Recording 2 fits'], ['cup', 'Recording 1 fits'], ['goat', 'Recording 2 fits']),
  },
  'What did she say?': {
    wrong: ({ press }) => press('The first is right'),
    right: async ({ press }) => {
      await press('The second is right')
      await press('She bought a coat at the market.', 'The first is right')
      await press('Look at that big ship!', 'The second is right')
    },
  },
  'Difficult words': {
    wrong: ({ write }) => write('kitchen', 'colur', 'wednesday', 'umbrela'),
    // The space after umbrella is meant: it must not make the word wrong.
    right: ({ write }) => write('kitchen', 'color', 'Wednesday', 'umbrella '),
  },
  'From seed to sunflower': {
    wrong: ({ judge }) => judge(['A seed needs soil and water.', 'True']),
    right: ({ judge }) =>
      judge(
        ['A seed needs soil and water.', 'True'],
        ['The leaves come before the root.', 'False'],
        ['The leaves grow towards the light.', 'True'],
        ['The flower has new seeds in it.', 'True'],
        ['A sunflower opens after one day.', 'False'],
      ),
  },
  'A Sunday at the lake': {
    wrong: ({ write }) => write('went'),
    // The curly apostrophe in the last answer has to be accepted as well.
    right: ({ write }) => write('went', 'sat', 'caught', 'didn’t keep'),
  },
  'At, on or in?': {
    wrong: ({ select }) => select('on'),
    right: ({ select }) => select('in', 'on', 'at', 'before'),
  },
  'A little word is missing': {
    wrong: ({ press }) => press('Before We', 'to'),
    right: ({ press }) => press('After walk', 'to', 'After Take', 'an', 'After good', 'at'),
  },
  'The new neighbour': {
    wrong: ({ press }) => press('friendly', 'dog'),
    right: ({ press }) => press('noisy', 'friendly', 'small', 'brown', 'old'),
  },
  'Asking politely': {
    wrong: ({ press }) => press('Give me a pen.'),
    right: ({ press }) => press('Could I borrow a pen, please?'),
  },
  'At the bookshop': {
    right: async ({ speak }) => {
      await speak(0)
      await speak(1)
    },
  },
  'At the ticket office': {
    wrong: ({ press }) => press('Give me tickets.', 'Take back', 'I am fine, thank you.'),
    right: ({ press }) =>
      press(
        'Yes, please. Two tickets to Jaipur.',
        'Return, please. We are coming back on Sunday.',
        'Thank you very much. Goodbye!',
      ),
  },
  'The rooftop garden: read aloud': {
    right: async ({ press, speak }) => {
      for (const sentence of [
        'The pupils of Class 6 carried forty old buckets up to the roof of their school.',
        'Meera’s grandmother showed them how to mix soil with dry leaves.',
        'One Monday morning, Samuel saw the first green leaves.',
      ]) {
        await press(sentence, 'Play')
        await speak()
      }
    },
  },
  'The rooftop garden: what did they buy?': {
    wrong: ({ press }) => press('new umbrellas'),
    right: ({ press }) => press('seeds and a bowl of water for the birds'),
  },
  'The rooftop garden: did it happen?': {
    wrong: ({ judge }) => judge(['The first leaves came up after two days.', 'Yes']),
    right: ({ judge }) =>
      judge(
        ['The pupils planted vegetables in old buckets.', 'Yes'],
        ['The first leaves came up after two days.', 'No'],
        ['Umbrellas kept the heavy rain off the plants.', 'Yes'],
        ['The pupils sold their vegetables at the market.', 'No'],
      ),
  },
  'The final in the rain': {
    right: async ({ press, speak }) => {
      await press('put off')
      await speak()
      await press('Close the meaning')
    },
  },
  'A message from the dentist': {
    right: ({ write }) => write('The dentist in Station Road.', 'Thursday, half past ten.', 'Ring them if not.'),
  },
  'More than big and happy': {
    wrong: ({ write }) => write('large', 'small'),
    right: ({ write }) => write('large', 'huge', 'glad', 'merry', 'quick'),
  },
}

test('every exercise is played, judged and put on record', async ({ page, hasTouch, play, records }) => {
  // Four minutes, because the whole list is played within this single test.
  test.setTimeout(240_000)
  const hands = handsOf(page, hasTouch)
  // The question may come up between any two steps, so a handler answers it whenever it is in the
  // way. With noWaitAfter the test goes on without first waiting for the question to disappear.
  await page.addLocatorHandler(page.getByText('Do you want to skip'), () => hands.press('Yes'), { noWaitAfter: true })
  await play(demoAssets)

  for (const [place, { asset_name }] of demoAssets.entries()) {
    await test.step(asset_name, async () => {
      const recipe = recipes[asset_name]
      // An exercise that is new or renamed stops here with a clear message, instead of failing
      // later at some button.
      if (!recipe) throw new Error(`Say in the recipes how "${asset_name}" is answered`)
      // Waits until the page has turned; otherwise the hands could still reach the controls of the
      // exercise before.
      await expect(page.getByText(`Page ${place + 1} of`)).toBeVisible()
      // A soft check lets the run go on, so the faults of several exercises are reported together.
      expect.soft(await accessibilityFaults(page, 'main'), asset_name).toEqual([])

      if (recipe.wrong) {
        await recipe.wrong(hands)
        // The button carries the attempt in its name. After one wrong answer it has to read 2 of
        // 3, or the second press finds nothing.
        await hands.press('Submit (1 of 3)')
        await expect(page.getByRole('dialog', { name: 'Incorrect! Try again!' })).toBeVisible()
        await hands.press('OK')
        await recipe.right(hands)
        await hands.press('Submit (2 of 3)')
        await expect(page.getByRole('dialog', { name: 'Correct answer!' })).toBeVisible()
        await hands.press('OK')
      } else {
        // Without a wrong answer in the recipe, Submit has no count in its name and no dialog has
        // to be closed.
        await recipe.right(hands)
        await hands.press('Submit')
      }
      if (place < demoAssets.length - 1) await hands.press('Next')
    })
  }
  await hands.press('Finish')

  // Records may come in after the last press, so this waits until there are as many as exercises
  // before the scores are read.
  await expect.poll(records).toHaveLength(demoAssets.length)
  // Keyed by exercise, so the order of arrival does not matter. As the number of records was
  // checked above, one entered twice would leave another exercise missing here.
  const scores = Object.fromEntries(
    (await records()).map(({ context, outcome }) => [context.assetId, outcome.genericScore]),
  )
  // Found at the second of three attempts, or not judged by the program.
  const expected = demoAssets.map(({ asset_uid, asset_name }) => [asset_uid, recipes[asset_name]?.wrong ? 0.67 : 0])
  expect(scores).toEqual(Object.fromEntries(expected))
})

/** A learner's hands, with a mouse or with a finger. Controls are named as a screen reader says them. */
function handsOf(page: Page, hasTouch: boolean) {
  const main = page.getByRole('main')

  function control(name: string, within: Locator | Page = page): Locator {
    const [button, ...others] = (['button', 'radio', 'checkbox'] as const).map((role) =>
      within.getByRole(role, { name, exact: true }),
    )
    // Joins the three roles into one locator that finds whichever is there. Playwright refuses to
    // press when several elements fit, hence first().
    return others.reduce((either, other) => either.or(other), button as Locator).first()
  }

  // tap() works only in a browser context with touch, and hasTouch tells whether this is one.
  const touch = (found: Locator) => (hasTouch ? found.tap() : found.click())

  async function press(...names: string[]) {
    // Strictly one after the other, because a press can change which controls there are and what
    // they are called.
    for (const name of names) await touch(control(name))
  }

  async function judge(...judgements: [statement: string, label: string][]) {
    for (const [statement, label] of judgements) {
      // Labels such as Yes or True belong to several statements, so the search stays within the
      // group of the one meant.
      await touch(control(label, main.getByRole('group', { name: statement, exact: true })))
    }
  }

  async function write(...texts: string[]) {
    // Fills the fields from the first on and leaves the rest alone: one text reaches only the
    // first field. fill() replaces what is there, so the right answer overwrites the wrong one.
    for (const [place, text] of texts.entries()) await main.getByRole('textbox').nth(place).fill(text)
  }

  async function select(...words: string[]) {
    for (const [place, word] of words.entries()) await main.getByRole('combobox').nth(place).selectOption(word)
  }

  async function drag(...moves: [tile: string, place: string][]) {
    for (const [tile, place] of moves) {
      const target = main.getByRole('group', { name: place, exact: true })
      // Both points are measured before the pointer goes down, because middleOf itself moves the
      // mouse.
      await (hasTouch ? dragByFinger : dragByMouse)(page, await middleOf(control(tile)), await middleOf(target))
      // The next move is measured only after this tile has arrived, as its landing can shift the
      // others.
      await expect(target).toContainText(tile)
    }
  }

  // Records for half a second, so that there is some sound before Stop. The item counts the Record
  // buttons from 0; Stop needs no number, since only one may be there at a time.
  async function speak(item = 0) {
    await touch(page.getByText('Record', { exact: true }).nth(item))
    await page.waitForTimeout(500)
    await touch(page.getByText('Stop', { exact: true }))
  }

  return { press, judge, write, select, drag, speak }
}

/** Milliseconds that a tile needs to find its place under the pointer. */
const LANDING = 100

interface Point {
  x: number
  y: number
}

/** Near the middle: exactly on it, a tile could not tell on which side of another it is meant to lie. */
async function middleOf(element: Locator): Promise<Point> {
  // Hovering scrolls the element into view and waits until it stands still, so the box is read at
  // its final place.
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  // A tile at 10, 20 that is 100 wide and 40 high gives the point 70, 44. An element that is not
  // visible has no box and gives 0, 0.
  return { x: x + width * 0.6, y: y + height * 0.6 }
}

async function dragByMouse(page: Page, from: Point, to: Point) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  // Ten moves on the way, as a hand would make them, rather than one jump to the target.
  await page.mouse.move(to.x, to.y, { steps: 10 })
  await page.waitForTimeout(LANDING)
  await page.mouse.up()
}

async function dragByFinger(page: Page, from: Point, to: Point) {
  // Playwright's own touchscreen can tap but not drag, so the finger is moved through the DevTools
  // protocol, which only Chromium browsers speak.
  const browser = await page.context().newCDPSession(page)
  await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] })
  for (let step = 1; step <= 10; step++) {
    // Evenly spaced points, the last exactly on the target: from x 100 to 200, step 3 is at 130
    // and step 10 at 200.
    const point = { x: from.x + ((to.x - from.x) * step) / 10, y: from.y + ((to.y - from.y) * step) / 10 }
    await browser.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] })
  }
  await page.waitForTimeout(LANDING)
  // The list is empty because no finger is left on the screen.
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
