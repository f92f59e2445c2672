/*
 * Runs capture for a learner's video session against a faked getUserMedia, and checks what comes
 * back or which message is thrown, and whether a notice is shown.
 */
import { expect, test, vi } from 'vitest'
import { capture } from './capture'

const { notify } = vi.hoisted(() => ({ notify: vi.fn() }))
vi.mock('@/mixins/screen/notices', () => ({ notify }))

test.each([
  { camera: 'NotFoundError', end: 'voice' },
  { camera: 'NotReadableError', end: 'voice', notices: 1 },
  { camera: 'NotAllowedError', end: 'The camera and microphone could not be used: permission was refused.' },
  {
    camera: 'NotReadableError',
    microphone: 'NotFoundError',
    end: 'The microphone could not be used: not found, or in use.',
  },
])('a camera that answers $camera and a microphone that answers $microphone: $end', async (given) => {
  notify.mockClear()
  const getUserMedia = async ({ video }: MediaStreamConstraints) => {
    // The first request includes video and meets the camera's fault; the retry asks for audio
    // alone and meets the microphone's, or gets 'voice' where the row names none.
    const fault = video ? given.camera : given.microphone
    if (fault) throw new DOMException('', fault)
    return 'voice'
  }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  expect(await capture('video', false).catch(({ message }: Error) => message)).toBe(given.end)
  expect(notify).toHaveBeenCalledTimes(given.notices ?? 0)
  vi.unstubAllGlobals()
})
