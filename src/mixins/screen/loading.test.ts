/*
 * Tests loading, saving and paging inside an effect scope that stands for a screen. `onScreen`
 * keeps the promise of each call in `calls`, so a test decides when and in which order they
 * settle; stopping the scope is leaving the screen.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { storage } from '@/store/storage'
import { isLoading } from './loader'
import { useLoad, useSave } from './loading'
import { useServerPages } from './paging'

/** A screen whose calls are answered by hand. */
function onScreen<Made>(setUp: (call: () => Promise<string>) => Made) {
  const calls: { answer(text: string): void; fail(error: unknown): void }[] = []
  const scope = effectScope()
  const made = scope.run(() => setUp(() => new Promise((answer, fail) => calls.push({ answer, fail })))) as Made
  return { made, calls, leave: () => scope.stop() }
}
const aMoment = () => new Promise((resolve) => setTimeout(resolve))

test('only the newest answer is shown, and the loader waits for no other', async () => {
  const { made: load, calls } = onScreen((call) => useLoad(call, 'Could not load'))
  // `useLoad` has asked once by itself, so this reload is `calls[1]`. It also lets the loader go
  // of the first call, which is still open.
  void load.reload()
  calls[1]?.answer('newer')
  await aMoment()
  expect(isLoading.value).toBe(false)
  calls[0]?.answer('older')
  await aMoment()
  expect(load.data).toBe('newer')
})

test('a failure names the refusal and ends with the next answer; leaving takes the loader and the answer away', async () => {
  const done = vi.fn()
  const { made: load, calls, leave } = onScreen((call) => useLoad(call, 'Could not load', { done }))
  // The reason shown is the message, because the code is at least 400 and not 500.
  calls[0]?.fail({ code: 403, message: 'Not yours' })
  await aMoment()
  expect(load.failure).toEqual({ whatDidNotHappen: 'Could not load', reason: 'Not yours' })

  void load.reload()
  calls[1]?.answer('rows')
  await aMoment()
  expect(load).toMatchObject({ data: 'rows', failure: undefined })

  void load.reload()
  // The third call is still open here; leaving ends the wait for it, and its answer never reaches
  // `done`.
  leave()
  await aMoment()
  expect(isLoading.value).toBe(false)
  calls[2]?.answer('late')
  await aMoment()
  expect(done.mock.calls).toEqual([['rows']])
})

test('a second press saves nothing, a failed save can be repeated, and a screen that was left is not led on', async () => {
  const [done, failed] = [vi.fn(), vi.fn()]
  const { made: save, calls, leave } = onScreen((call) => useSave(call, 'Could not save', { done, failed }))
  // The first press is busy before the second begins, so there is one call, and the retry below is
  // `calls[1]`.
  const presses = [save(), save()]
  calls[0]?.fail(new Error('gone'))
  expect(await Promise.all(presses)).toEqual([false, false])
  expect(failed).toHaveBeenCalledOnce()

  const again = save()
  leave()
  calls[1]?.answer('saved')
  // It was saved, so the answer is true, though `done` is skipped.
  expect(await again).toBe(true)
  expect(done).not.toHaveBeenCalled()
})

test('a stored page past the end opens the last page that exists', async () => {
  storage.set('reportAssignmentPage', 5)
  // Page 5 skips 40 and finds nothing. The total of 21 makes three pages, so page 3 is asked for
  // with a skip of 20.
  const { made: pages } = onScreen(() =>
    useServerPages(async ({ $skip }) => ({ total: 21, data: $skip < 21 ? [$skip] : [] }), 'Could not load', {
      storedAs: 'reportAssignmentPage',
    }),
  )
  await aMoment()
  expect(pages).toMatchObject({ page: 3, count: 3, rows: [20] })
  expect(storage.get('reportAssignmentPage')).toBe('3')
})
