/**
 * Many people double-click everything. A press that follows another at once, at the same spot, is meant for what was
 * there when the first one came. It counts where that is still there and says the same, as "Next", a star or a letter do.
 */

/** Milliseconds between two touches, and pixels from one to the other. Of a mouse, the browser tells. */
const AT_ONCE = 500
const FINGERTIP = 40

const PRESSABLE = 'button, a, label, input, select, textarea, summary, [role="button"], [role="option"], [tabindex]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-selected']
/** What lies over the page, and is not on its way out. */
const OVERLAYS = '[aria-modal="true"], .q-menu:not([class*="-leave-active"])'

const thingOf = ({ target }: Event) => (target as Element).closest(PRESSABLE) ?? (target as Element)
const topOverlay = () => [...document.querySelectorAll(OVERLAYS)].pop()
/** A list that leads to another keeps its address. */
const headingText = () => document.querySelector('main header h1')?.textContent
const wordsOf = (thing: Element) => thing.getAttribute('aria-label') ?? thing.textContent

/** What a press switches on and off, such as a tick or "Play". A "Next" keeps it, whatever comes next. */
function stateOf(thing: Element): string {
  const box = thing.matches('input') ? thing : thing.querySelector('input')
  const { checked } = (box ?? {}) as Partial<HTMLInputElement>
  const isUnfolded = thing.matches('[open] > summary')
  const icon = thing.querySelector('svg')?.innerHTML
  return [...STATES.map((state) => thing.getAttribute(state)), checked, isUnfolded, icon].join('|')
}

function look(press: Event) {
  const thing = thingOf(press)
  return {
    thing,
    words: wordsOf(thing),
    state: stateOf(thing),
    address: location.href,
    overlay: topOverlay(),
    heading: headingText(),
  }
}

/** How things stood at the first press, and how many have followed it. */
let first: ReturnType<typeof look> | undefined
let repeats = 0
let isTouching = false
let isOnSame = false
/** Known before the click: by then, a browser's own box has changed once more. */
let wasSwitched = false

function count(press: Event, follows: boolean) {
  repeats = follows && first ? repeats + 1 : 0
  if (!repeats) first = look(press)
  isOnSame = thingOf(press) === first?.thing
  wasSwitched = isSwitched()
}

/** For what looks the same after a press, and still is to take a double one as one. */
export const isRepeated = () => repeats > 0 && isOnSame

/** Something else has come under the pointer. */
function isForAnother(press: Event): boolean {
  if (!repeats || !first) return false
  if (first.address !== location.href || first.overlay !== topOverlay()) return true
  const thing = thingOf(press)
  if (wordsOf(thing) === first.words) return false
  if (first.heading !== headingText()) return true
  // A finger is as quick with the next word as with a second press, and whoever clicks on and on takes one after the other.
  return !isTouching && repeats === 1 && thing !== first.thing
}

/** A choice stays chosen, a sound plays on, a menu stays open. */
const isSwitched = () => isRepeated() && first !== undefined && stateOf(first.thing) !== first.state

function drop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

export function countDoublePressOnce() {
  const listen = <Name extends keyof WindowEventMap>(name: Name, react: (event: WindowEventMap[Name]) => void) =>
    window.addEventListener(name, react, true)
  let touch = { time: -Infinity, x: 0, y: 0 }

  listen('pointerdown', (event) => {
    isTouching = event.pointerType !== 'mouse'
    if (!isTouching || !event.isPrimary) return
    const { timeStamp: time, clientX: x, clientY: y } = event
    count(event, time - touch.time < AT_ONCE && Math.hypot(x - touch.x, y - touch.y) < FINGERTIP)
    touch = { time, x, y }
  })
  // A menu closes at the first touch beside it.
  listen('touchstart', (event) => isForAnother(event) && event.stopImmediatePropagation())
  listen('mousedown', (event) => {
    if (!isTouching) count(event, event.detail > 1)
    if (isForAnother(event)) drop(event)
  })
  listen('click', (event) => {
    // A keyboard, or a program, presses without a count.
    if (!event.detail) return void (repeats = 0)
    if (isForAnother(event) || wasSwitched || isSwitched()) drop(event)
  })
  listen('dblclick', (event) => isForAnother(event) && drop(event))
}
