import { RECORDING_MEGABYTES } from '@records/work/largest-files'
import { expect, test, vi } from 'vitest'
import { startRecording } from './microphone'

test('a recording is full a little before the server would refuse it', async () => {
  const port: { onmessage?: (heard: { data: Int16Array }) => void } = {}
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
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => ({ getTracks: () => [] }) } })

  const onFull = vi.fn()
  const recording = await startRecording(onFull)
  const second = { data: new Int16Array(16_000) }
  while (!onFull.mock.calls.length) port.onmessage?.(second)
  port.onmessage?.(second)
  expect(onFull).toHaveBeenCalledOnce()
  const megabytes = Number((await recording?.stop())?.size) / 1024 / 1024
  expect(megabytes).toBeLessThan(RECORDING_MEGABYTES)
  expect(megabytes).toBeGreaterThan(RECORDING_MEGABYTES - 1)
})
