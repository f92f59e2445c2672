import { notify } from '@/mixins/screen/notices'
import { sessionTypes, type SessionType } from './session-types'

/** Why this device has nothing to send, in words for whoever sits at it. */
export class NoCapture extends Error {}

const CAMERA_IN_USE = 'The camera could not be used: it may be in use elsewhere. You take part with your voice.'

export const sharesScreen = (type: SessionType, isModerator: boolean): boolean =>
  sessionTypes[type].screenOf === (isModerator ? 'teacher' : 'learners')

/**
 * What this device sends in a session: camera and microphone, the microphone, the screen, or nothing. Without a camera
 * that can be used, the voice alone takes part.
 */
export async function capture(type: SessionType, isModerator: boolean): Promise<MediaStream | undefined> {
  const constraints = sessionTypes[type].capture
  if (!constraints && !sharesScreen(type, isModerator)) return undefined
  const device = constraints ? (constraints.video ? 'camera and microphone' : 'microphone') : 'screen'
  const devices = navigator.mediaDevices
  if (!devices) throw new NoCapture(`This page may only use the ${device} over a secure address (https).`)
  if (!constraints && !devices.getDisplayMedia) throw new NoCapture('This device cannot share its screen.')
  try {
    return await (constraints ? devices.getUserMedia(constraints) : devices.getDisplayMedia({ video: true }))
  } catch (error) {
    const cause = error instanceof DOMException && error.name
    const isRefused = cause === 'NotAllowedError'
    if (constraints?.video && !isRefused) {
      const voice = await capture('audio', isModerator)
      if (cause !== 'NotFoundError') notify(CAMERA_IN_USE, 'warning', { timeout: 5000 })
      return voice
    }
    throw new NoCapture(
      `The ${device} could not be used: ${isRefused ? 'permission was refused' : 'not found, or in use'}.`,
    )
  }
}

export const release = (stream?: MediaStream) => stream?.getTracks().forEach((track) => track.stop())
