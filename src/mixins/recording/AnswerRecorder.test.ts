/*
 * Plays a learner's presses on useAnswerRecorder, with microphone, upload and notices replaced.
 * The first three tests share one recorder and run in order: the answer that the first stores is
 * the earlier answer that the second must not lose. The last test makes its own recorder, because
 * it ends the scope.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useAnswerRecorder } from './AnswerRecorder'

const said = vi.hoisted(() => ({ milliseconds: 0, onEnd: () => {} }))
vi.mock('./microphone', () => ({
  startRecording: async (onEnd: () => void) => {
    said.onEnd = onEnd
    return { stop: async () => new Blob(['sound']), milliseconds: () => said.milliseconds }
  },
}))
/**
 * Counts the work that whileAwaited still holds, to show when the rest of the app stops waiting
 * for an upload.
 */
const awaited = vi.hoisted(() => ({ count: 0 }))
vi.mock('@/api/server-client', () => ({
  socket: { on() {}, off() {} },
  lineIsBack: async () => {},
  whileAwaited(work: () => Promise<unknown>) {
    awaited.count++
    return work().finally(() => awaited.count--)
  },
}))
const createUpload = vi.hoisted(() => vi.fn(async () => 'upload'))
vi.mock('@/api/uploads', () => ({ createUpload }))
const notifyFailure = vi.hoisted(() => vi.fn())
vi.mock('../screen/notices', () => ({ notify() {}, notifyFailure }))
vi.mock('../screen/after-paint', () => ({ afterPaint: async () => {} }))

const kept = vi.fn()
const recorder = effectScope().run(() => useAnswerRecorder(kept)) as ReturnType<typeof useAnswerRecorder>

// Only the performance clock is faked; setTimeout stays real, and the last test needs it to let
// promises settle.
vi.useFakeTimers({ toFake: ['performance'] })
beforeEach(() => vi.clearAllMocks())

/** Presses so many milliseconds apart. */
async function press(...pauses: number[]) {
  for (const pause of pauses) {
    // The pause comes before its press, so a leading 1,000 also keeps clear of the previous test's
    // last press.
    vi.advanceTimersByTime(pause)
    await recorder.toggleRecording(0)
  }
}

test('a double press is one press, at the start as at the end', async () => {
  said.milliseconds = 3_000
  await press(1_000, 150)
  expect(recorder.recording.value).toBe(0)
  await press(3_000, 150)
  expect(recorder.recording.value).toBeUndefined()
  expect(kept).toHaveBeenCalledOnce()
})

test('less than half a second takes no answer’s place', async () => {
  const { url } = recorder.spoken.get(0) ?? {}
  said.milliseconds = 400
  await press(1_000, 600)
  expect(kept).not.toHaveBeenCalled()
  expect(recorder.spoken.get(0)).toMatchObject({ url, state: 'stored' })
  // With the earlier answer forgotten there is nothing to protect, and the same 400 milliseconds
  // are kept.
  recorder.forget(0)
  await press(1_000, 600)
  expect(kept).toHaveBeenCalledOnce()
})

test('a recording that cannot go on ends there, and is an answer', async () => {
  said.milliseconds = 1_000_000
  await press(1_000)
  said.onEnd()
  // Both onEnd and handIn want to end the recording. handIn takes it at once, and the other, after
  // its wait for a paint, finds nothing running, so it is kept once.
  await recorder.handIn()
  expect(recorder.recording.value).toBeUndefined()
  expect(kept).toHaveBeenCalledOnce()
})

test.each([
  ['who is still there', 'stays', ['Your recording could not be sent. It is kept here: please send it again.']],
  ['who has left it', 'leaves', []],
  ['who has left it behind a Save', 'saves and leaves', ['Your recording could not be sent.']],
])('a recording that does not arrive is told to whoever %s', async (_who, does, told) => {
  const scope = effectScope()
  const { toggleRecording, handIn } = scope.run(() => useAnswerRecorder(kept)) as typeof recorder
  let breakLine = () => {}
  createUpload.mockImplementationOnce(() => new Promise((_sent, fail) => (breakLine = () => fail(new Error()))))
  said.milliseconds = 3_000
  await toggleRecording(0)
  vi.advanceTimersByTime(3_000)
  // Not awaited here: it resolves only when the upload has succeeded or failed.
  const sending = toggleRecording(0)
  await vi.waitFor(() => expect(createUpload).toHaveBeenCalled())
  // Handing in while the upload runs counts as somebody waiting, which is why the failure is still
  // told after the scope has ended.
  const saving = does === 'saves and leaves' && handIn()
  expect(awaited.count).toBe(1)
  // Ending the scope releases whileAwaited, but the upload itself goes on and can still fail.
  if (does !== 'stays') scope.stop()
  await new Promise((end) => setTimeout(end))
  expect(awaited.count, 'charts wait for it until the page is left').toBe(does === 'stays' ? 1 : 0)
  breakLine()
  await Promise.all([sending, saving])
  expect(notifyFailure.mock.calls.map(([, words]) => words as string)).toEqual(told)
})
