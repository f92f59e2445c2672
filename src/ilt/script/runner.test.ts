/*
 * Runs page scripts against a fake clock and fake sounds, and checks what is shown, heard and sent
 * at each press. `open` starts a runner in an effect scope of its own, as a page would, and the
 * small builders above it write the steps. Tests then move the clock, press, and read `displays`,
 * the bus or `heard`. The sounds are collected in one list that is emptied before each test, so
 * the order of presses and waits within a test matters.
 */
import type { IltScript, IltStep } from '@records/content/ilt-page'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useOwnList } from '../blocks/button/own-list'
import { usePresses } from '../blocks/button/presses'
import type { Place } from './differences'
import { useScriptRunner, type ScriptRunner } from './runner'

vi.mock('@/api/server-client', () => ({ app: {}, mediaBaseUrl: () => '' }))

let sounds: Sound[] = []
/**
 * Begins paused, lasts 2 seconds and never ends by itself: moving the clock does not finish it, so
 * it counts as heard until something pauses it.
 */
class Sound extends EventTarget {
  paused = true
  duration = 2
  constructor(public src: string) {
    super()
    sounds.push(this)
  }
  play = () => (this.paused = false)
  pause() {
    this.paused = true
    this.dispatchEvent(new Event('pause'))
  }
}
vi.stubGlobal('Audio', Sound)
vi.useFakeTimers()
beforeEach(() => void (sounds = []))
/**
 * File names of what plays now, in the order in which the sounds were made.
 */
const heard = () => sounds.filter(({ paused }) => !paused).map(({ src }) => src.split('/').pop())

const show = (id: number | string, displayString?: string): IltStep => ({
  displayString,
  items: [{ action: 'showContent', referances: [id] }],
})
const say = (...source: string[]): IltStep => ({ items: [{ action: 'audPlay', source }] })
const hideAll = { action: [{ displayString: 'Again', items: [{ action: 'hideContent', referances: [1, 2] }] }] }
/**
 * The id is a number here while the tests press "7"; the runner compares both as text.
 */
const onButton = (...click: IltStep[]) => ({ buttons: [{ buttonId: 7, click }] })

/**
 * Stopping the returned scope is how a test leaves the page.
 */
function open(script: IltScript, place: Place = 'player', isCartoon = false) {
  const scope = effectScope()
  const runner = scope.run(() => useScriptRunner(script, { place, isCartoon })) as ScriptRunner
  return { ...runner, scope }
}

test.each<[Place, IltScript['init'], string[]]>([
  ['player', hideAll, ['One: none none', 'Two: flex none', '(REPEAT): flex flex', '(Again): none none']],
  ['preview', hideAll, ['Next: none none', 'Two: flex none', '(REPEAT): flex flex']],
  ['player', null, ['One:  ', 'Two: flex ', 'Two: flex flex', 'Two: flex flex', 'Two: flex flex']],
])('the control button in the %s, with the init %j', (place, init, expected) => {
  const page = open({ init, buttons: [{ buttonId: 'controlbtn', click: [show(1, 'One'), show('2', 'Two')] }] }, place)
  // Each state is read before its press, so the first one is the state at opening.
  const seen = expected.map(() => {
    // Brackets mark a control button that is not there. With an init it goes after the last step;
    // without one it stays, and its label remains "Two".
    const label = page.hasControl() ? page.label.value : `(${page.label.value})`
    const state = `${label}: ${['1', '2'].map((id) => page.displays.get(id)).join(' ')}`
    page.controlButClick()
    return state
  })
  expect(seen).toEqual(expected)
})

test('a double press begins a recording, and does not end it', () => {
  const click = ['recordStart', 'recordStop'].map((action): IltStep => ({ items: [{ action }] }))
  const page = open({ buttons: [{ buttonId: 'controlbtn', click }] })
  const heard: string[] = []
  page.bus.on('recordstartforilt', () => heard.push('start'))
  page.bus.on('recordstopforilt', () => heard.push('stop'))
  // Each pause counts from the press before. The one after 150 ms is ignored without using up a
  // step, so the stop is still next 2 seconds later.
  for (const [pause, expected] of [
    [0, ['start']],
    [150, ['start']],
    [2_000, ['start', 'stop']],
  ] as const) {
    vi.advanceTimersByTime(pause)
    page.controlButClick()
    expect(heard).toEqual(expected)
  }
})

const record = (shown: number): IltStep => ({ items: [{ action: 'recordStart' }, ...(show(shown).items ?? [])] })

// While the footer speaks: the press at 0 is answered at 1,000, and its sound blocks answers until
// 3,600. The press at 1,500 is answered at 2,500, refused, and its count taken back; so the press
// at 5,500 runs the second step and shows 1.
test.each([
  ['the second of a double press that records', 'button', [record(1), record(2)], [0, 150, 2_000], ['1', '2']],
  ['the same in a group’s footer', 'groupFooter', [record(1), record(2)], [0, 150, 2_000], ['1', '2']],
  ['one while the footer speaks', 'groupFooter', [say('a'), show(1), show(2)], [0, 1_500, 4_000], ['1']],
  ['none, though the footer has not answered', 'groupFooter', [show(1), show(2), show(3)], [0, 300, 2_000], ['2', '3']],
] as const)('a press that does not count skips no step: %s', (_name, caller, click, pauses, shown) => {
  const page = open(onButton(...click), caller === 'button' ? 'player' : 'slide')
  const press = page.scope.run(() => usePresses('7', caller, page))
  for (const pause of pauses) {
    vi.advanceTimersByTime(pause)
    press?.()
  }
  // A footer answers its last press only after this second.
  vi.advanceTimersByTime(1_000)
  expect([...page.displays.keys()]).toEqual(shown)
})

test('a button past its last step runs the first, and the later item of a step wins', () => {
  const page = open(
    onButton(
      { items: [{ action: 'hideContent', referances: [1] }, { action: 'unknown' }, ...(show(1).items ?? [])] },
      show(2),
    ),
  )
  // Count 5 is past the two steps, so the first runs: it hides 1, passes over the unknown action
  // and shows 1 again.
  page.innerButClick(5, '7', 'button')
  expect([...page.displays]).toEqual([['1', 'flex']])
})

test.each<[Place, number, string[]]>([
  ['player', 4_000, ['b']],
  ['slide', 1_500, ['b']],
  ['preview', 0, ['b']],
  ['previewSlide', 9_000, []],
])('the opening sound of a page in the %s after %i ms: %j', (place, wait, expected) => {
  // Of several opening files the last that is not empty is played, here "b".
  open({ init: { action: [say('a', 'b', '')] } }, place)
  // Stops a millisecond short, to show that the sound does not come early.
  vi.advanceTimersByTime(Math.max(wait - 1, 0))
  if (wait) expect(heard()).toEqual([])
  vi.advanceTimersByTime(1)
  expect(heard()).toEqual(expected)
})

test.each<[Place, string[]]>([
  ['player', ['c']],
  ['preview', ['b', 'c', 'a']],
])(
  'a step with two files during the wait for the opening sound, in the %s: %j; none outlives the page',
  (place, expected) => {
    // The player takes only the last file, "c", and the opening sound never follows, though 5
    // seconds exceed its wait of 4. A preview plays all files side by side, and the opening one
    // too.
    const page = open({ init: { action: [say('a')] }, ...onButton(say('b', 'c')) }, place)
    page.innerButClick(0, '7', 'button')
    vi.advanceTimersByTime(5_000)
    expect(heard()).toEqual(expected)
    page.scope.stop()
    expect(heard()).toEqual([])
  },
)

test('a group’s footer does not answer while its sound plays', () => {
  const page = open(onButton(say('a'), show(1)), 'slide')
  // A sound of 2 seconds blocks the footer for 400 + 1,100 × 2 = 2,600 ms. The presses come at 0,
  // 2,599 and 2,600, and just the last one gets through.
  const shownAfter = [0, 2_599, 1].map((wait, presses) => {
    vi.advanceTimersByTime(wait)
    page.innerButClick(Math.min(presses, 1), '7', 'groupFooter')
    return page.displays.has('1')
  })
  expect(shownAfter).toEqual([false, false, true])
})

test('the cartoon figure comes with its jingle, speaks and takes its leave', async () => {
  const page = open(onButton(say('a')), 'player', true)
  const after = async (wait: number) => {
    // The async form also lets promises settle between the timers.
    await vi.advanceTimersByTimeAsync(wait)
    return [page.sounds.cartoonFrame, ...heard()]
  }
  page.innerButClick(0, '7', 'button')
  expect([await after(0), await after(1_000), await after(6_300)]).toEqual([[1], [1, 'cartoon-jingle.mp3'], [2, 'a']])
  // Pausing everything ends the speech, which sends the figure off.
  sounds.forEach((sound) => sound.pause())
  expect([await after(0), await after(2_000)]).toEqual([[3], [undefined]])
})

test('a button’s own list switches what it names, and its media actions take turns', () => {
  const page = open({})
  const click = ['audPlay', 'vidPlay', 'showContent'].map((action_name) => ({ action_name, ref_ids: [1] }))
  const sent: string[] = []
  page.scope.run(() => {
    for (const event of ['playaudioforilt', 'playvideoforilt'] as const) page.bus.on(event, () => sent.push(event))
    const { runOwnList } = useOwnList({ action: { click } }, page, () => {})
    // Setting up the list hides element 1; from then on each run flips it.
    for (const display of ['none', 'block', 'none']) {
      expect(page.displays.get('1')).toBe(display)
      runOwnList()
    }
  })
  // A turn passes only when its action is in the list. Films go on to "vidPause" after the first
  // run, and sounds wait for an "audPause"; the list has neither, so three runs send one event.
  expect(sent).toEqual(['playvideoforilt'])
})
