/*
 * Runs `startRecording` on a make-believe microphone: the stubbed globals give it one fake node
 * whose `port` the tests feed by hand, and a track that can be told to end. Both tests count the
 * calls of the shared `onEnd`.
 */
import { RECORDING_MEGABYTES } from '@records/work/largest-files'
import { beforeEach, expect, test, vi } from 'vitest'
import { startRecording } from './microphone'

vi.mock('../screen/notices', () => ({ notify() {} }))

const port: { onmessage?: (heard: { data: Int16Array }) => void } = {}
/**
 * `connect` hands back its argument, so that the chain of two calls in `record` goes through.
 */
const nodes = { port, connect: (node: unknown) => node }
const context = {
  sampleRate: 16_000,
  audioWorklet: { addModule() {} },
  createMediaStreamSource: () => nodes,
  close() {},
}
vi.stubGlobal('AudioContext', function AudioContext() {
  return context
})
vi.stubGlobal('AudioWorkletNode', function AudioWorkletNode() {
  return nodes
})
const newTrack = () => Object.assign(new EventTarget(), { stop() {} })
let track = newTrack()
vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => ({ getTracks: () => [track] }) } })

const onEnd = vi.fn()
beforeEach(() => {
  // Listeners for 'ended' stay on a used track, and would call `onEnd` a second time.
  track = newTrack()
  onEnd.mockClear()
})

test('a recording is full a little before the server would refuse it', async () => {
  const recording = await startRecording(onEnd)
  const second = { data: new Int16Array(16_000) }
  while (!onEnd.mock.calls.length) port.onmessage?.(second)
  // The list had no room before this one, so `onEnd` is not called again, but the chunk is still
  // kept.
  port.onmessage?.(second)
  expect(onEnd).toHaveBeenCalledOnce()
  const megabytes = Number((await recording?.stop())?.size) / 1024 / 1024
  expect(megabytes).toBeLessThan(RECORDING_MEGABYTES)
  expect(megabytes).toBeGreaterThan(RECORDING_MEGABYTES - 1)
})

test('a recording ends when its microphone is unplugged', async () => {
  await startRecording(onEnd)
  track.dispatchEvent(new Event('ended'))
  expect(onEnd).toHaveBeenCalledOnce()
})
