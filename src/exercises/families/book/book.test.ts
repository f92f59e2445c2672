/*
 * Checks the parts of a book that need no component: the list of its pages, the timed leafing of
 * Go To, and what is let through from its layout words and style.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { pageList } from './page-list'
import { usePageTurns } from './page-turns'
import { fontSizeIn, layoutClasses } from './pages/layout-words'

test.each([
  ['double', 4, 'cover page page page page back cover'],
  ['double', 3, 'cover page page page empty back cover'],
  ['single', 3, 'cover page page page back cover'],
])('a %s book of %i pages', (display, count, expected) => {
  const list = pageList({ display, pages: Array(count).fill({}) })
  expect(list.map((entry) => (typeof entry === 'string' ? entry : 'page')).join(' ')).toBe(expected)
})

// A spread is named by its right, even page, so a Go To 5 stops at 6 after three turns of 500 ms.
// Pages 3 and 4 lie open together, which is why going from 4 to 3 takes no turn.
test.each([
  { form: 'spreads', from: 0, to: 5, passed: [2, 4, 6], takes: 1500 },
  { form: 'spreads', from: 5, to: 1, passed: [4, 2], takes: 1000 },
  { form: 'spreads', from: 4, to: 3, passed: [], takes: 0 },
  { form: 'pages', from: 4, to: 1, passed: [3, 2, 1], takes: 900 },
])('Go To leafs through $form from $from to $to, and rests until it is there', ({ form, from, to, passed, takes }) => {
  vi.useFakeTimers({ now: 0 })
  effectScope().run(() => {
    const turns = usePageTurns(8, form === 'spreads', () => {}, from)
    const seen = []
    turns.gotoPage(to)
    // gotoPage sets goToDisable at once and clears it in the same timer that makes the last turn,
    // so each timer run here adds exactly one page to the list.
    while (turns.goToDisable.value) {
      vi.advanceTimersToNextTimer()
      seen.push(turns.current.value)
    }
    expect([seen, Date.now(), turns.isOpen(to)]).toEqual([passed, takes, true])
  })
  vi.useRealTimers()
})

test.each([
  ['text', 'right indent-medium width-small fixed', ['text-right', 'indentMd', 'containerSm']],
  ['image', 'container-small containerCenter', ['containerSm', 'containerCenter']],
  ['video', 'container-small containerMd', ['containerMd']],
  ['image', undefined, ['containerLg', 'containerFull']],
  ['image', '', []],
] as const)('the layout of a %s with "%s"', (kind, words, classes) => {
  expect(layoutClasses(kind, words)).toEqual(classes)
})

// Only the matched size is returned, so the position declared after it is dropped.
test('of a book’s style only the size of its type is taken', () => {
  expect(['font-size: 1.5vw; position: fixed', 'background: url(x)'].map(fontSizeIn)).toEqual(['1.5vw', undefined])
})
