/*
 * Runs the pause logic against a film that is a plain reactive object, under fake timers. Each
 * test gets its own film and stops from start(), and playOn moves the position by hand while the
 * timers let the 100 ms check run. What comes back is the stopping position with the picture's
 * markup, which here is the file name.
 */
import type { AssetContent } from '@records/content/asset-content'
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { presentationOf } from './canvas-presentation'
import type { Film } from './film'
import { usePausePoints } from './pause-points'

vi.mock('@/api/server-client', () => ({}))
vi.mock('@/components/drawing/drawing', () => ({
  fetchDrawing: async (file: string) => (file === 'missing.svg' ? Promise.reject(new Error('Not found')) : file),
  readDrawing() {},
}))
vi.useFakeTimers()

const pauses = [
  { time: '00:02', svg: 'bad-time.svg' },
  { time: '00:00:03', svg: 'missing.svg' },
  { time: '00:00:10.9', svg: 'choice.svg' },
  { time: '00:00:20', svg: 'branch.svg' },
  { time: '00:01:00', svg: 'last.svg' },
]
const item: AssetContent = {
  content: { info: { asset_type_alias: 'CP' }, epage: { options: {}, preference: { pauses } } },
}

function start() {
  const film = reactive({
    isPlaying: false,
    position: 0,
    follow() {},
    seek: (seconds: number) => void (film.position = seconds),
    start: () => void (film.isPlaying = true),
    pause: () => void (film.isPlaying = false),
  })
  // Stopping the scope ends the watcher, whose cleanup clears the interval, so no check outlives
  // its test.
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const stops = scope.run(() => usePausePoints(film as Film, presentationOf(item).points)) as ReturnType<
    typeof usePausePoints
  >

  /** Where the film stops next, and with which picture. */
  async function playOn() {
    film.start()
    // The limit of 99 ends the loop when no point stops the film.
    while (film.isPlaying && film.position < 99) {
      film.position += 0.5
      await vi.advanceTimersByTimeAsync(100)
    }
    return [film.position, stops.picture?.markup]
  }
  return { film, stops, playOn }
}

test('neither a bad time, a missing picture nor a choice that leaps ahead loses the later stops', async () => {
  const { stops, playOn } = start()
  // The point at 3 is passed once position - 1 > 3, so the first half-second step to stop is 4.5.
  expect(await playOn()).toEqual([4.5, undefined])
  expect(await playOn()).toEqual([11.5, 'choice.svg'])
  // From 30 the point at 20 counts as passed, since 29 > 20, so the one at 60 is waited for.
  stops.choose({ id: 'far', pause_time: 30 })
  expect(await playOn()).toEqual([61.5, 'last.svg'])
})

test('skipping goes from point to point, and waits there', async () => {
  const { film, stops, playOn } = start()
  stops.next()
  stops.next()
  // The first skip waits at 3, as the film is still before it; the second goes on to 10.
  expect(film.position).toBe(10)
  expect(await playOn()).toEqual([11.5, 'choice.svg'])
  stops.previous()
  expect(await playOn()).toEqual([11.5, 'choice.svg'])
})
