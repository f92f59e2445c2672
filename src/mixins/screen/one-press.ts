/**
 * Many people double-click everything. The second press of a double one is meant for what was there at the first: it
 * counts where that is still there, says the same and has not been switched. The third is a first one again.
 */

/** Milliseconds from press to press: up to 250 in a double one, from 300 on where somebody goes on to the next thing. */
const AT_ONCE = 290
/** Pixels from one touch to the next: neighbours are further apart. Of a mouse, the browser tells. */
const FINGERTIP = 20

const PRESSABLE = 'button, a, label, input, select, textarea, summary, [role="button"], [role="option"], [tabindex]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-selected']
/** What lies over the page, and is not on its way out. */
const OVERLAYS = '[aria-modal="true"], .q-menu:not([class*="-leave-active"])'

/** What a press switches on and off, such as a tick or "Play". A "Next" keeps it, whatever comes next. */
function stateOf(thing: Element): string {
  const box = thing.matches('input') ? thing : thing.querySelector('input')
  const { checked } = (box ?? {}) as Partial<HTMLInputElement>
  const isUnfolded = thing.matches('[open] > summary')
  const icon = thing.querySelector('svg')?.innerHTML
  return [...STATES.map((state) => thing.getAttribute(state)), checked, isUnfolded, icon].join('|')
}

/** What a press finds under the pointer. */
function look({ target }: Event) {
  const thing = (target as Element).closest(PRESSABLE) ?? (target as Element)
  return {
    address: location.href,
    overlay: [...document.querySelectorAll(OVERLAYS)].pop(),
    words: thing.getAttribute('aria-label') ?? thing.textContent,
    state: stateOf(thing),
  }
}

let isTouching = false
let last: { press: MouseEvent; found: ReturnType<typeof look> } | undefined
/** What the first press found, for as long as the second one of a double lasts. */
let first: ReturnType<typeof look> | undefined
/** Known before the click: by then, a browser's own box has changed once more. */
let wasSwitched = false

function follows(press: MouseEvent, { timeStamp, clientX, clientY }: MouseEvent): boolean {
  const isNear = isTouching
    ? Math.hypot(press.clientX - clientX, press.clientY - clientY) < FINGERTIP
    : press.detail > 1
  return isNear && press.timeStamp - timeStamp < AT_ONCE
}

function begin(press: MouseEvent) {
  first = !first && last && follows(press, last.press) ? last.found : undefined
  last = { press, found: look(press) }
  wasSwitched = isSwitched(press)
}

/** For what looks the same after a press, and still is to take a double one as one. */
export const isRepeated = () => first !== undefined

/** Something else has come under the pointer. */
function isForAnother(press: Event): boolean {
  if (!first) return false
  const { address, overlay, words } = look(press)
  return address !== first.address || overlay !== first.overlay || words !== first.words
}

/** A choice stays chosen, a sound plays on, a menu stays open. */
const isSwitched = (press: Event) => first !== undefined && look(press).state !== first.state

function drop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

export function countDoublePressOnce() {
  const listen = <Name extends keyof WindowEventMap>(name: Name, react: (event: WindowEventMap[Name]) => void) =>
    window.addEventListener(name, react, true)

  listen('pointerdown', (event) => {
    isTouching = event.pointerType !== 'mouse'
    if (isTouching && event.isPrimary) begin(event)
  })
  // A menu closes at the first touch beside it.
  listen('touchstart', (event) => isForAnother(event) && event.stopImmediatePropagation())
  listen('mousedown', (event) => {
    if (!isTouching) begin(event)
    if (isForAnother(event)) drop(event)
  })
  listen('click', (event) => {
    // A keyboard, or a program, presses without a count.
    if (!event.detail) return void (first = undefined)
    if (isForAnother(event) || wasSwitched || isSwitched(event)) drop(event)
  })
  listen('dblclick', (event) => isForAnother(event) && drop(event))
}
