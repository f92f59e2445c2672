/*
 * Checks the first offer of a caller who has a microphone but no camera, with a faked connection
 * and fake timers. The offer must ask to receive video, and must wait for the addresses even when
 * describing itself takes long.
 */
import type { PeerSignal } from '@records/live-session'
import { expect, test, vi } from 'vitest'
import { connectPeer } from './peer'

/** Knows its addresses a moment after it has described itself. */
class SlowConnection {
  iceGatheringState = 'new'
  localDescription = { sdp: 'no address' }
  onicegatheringstatechange?: () => void
  lines: string[] = []
  addTrack({ kind }: MediaStreamTrack) {
    this.lines.push(kind)
  }
  addTransceiver(kind: string, { direction }: RTCRtpTransceiverInit) {
    this.lines.push(`${kind} ${direction}`)
  }
  close() {}
  async setLocalDescription() {
    // Longer than the 3 seconds that connectPeer allows for gathering; that wait starts only
    // afterwards, so the addresses at 4.1 seconds still arrive in time.
    await new Promise((done) => setTimeout(done, 4_000))
    setTimeout(() => {
      this.iceGatheringState = 'complete'
      this.localDescription = { sdp: `${this.lines.join(', ')}, with addresses` }
      this.onicegatheringstatechange?.()
    }, 100)
  }
}

test('an offer without a camera asks for pictures, and has its addresses, however slow the machine is', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('RTCPeerConnection', SlowConnection)
  const sent: PeerSignal[] = []
  const send = async (signal: PeerSignal) => sent.push(signal)
  const local = { getTracks: () => [{ kind: 'audio' }] } as MediaStream
  const peer = connectPeer({ type: 'video', local, isCaller: true, send, onStands: vi.fn(), onLost: vi.fn() })
  // Past 4.1 seconds but far from the 60 after which a new attempt begins, so exactly one offer is
  // expected.
  await vi.advanceTimersByTimeAsync(5_000)
  expect(sent).toEqual([{ type: 'offer', sdp: 'audio, video recvonly, with addresses', attempt: 1 }])
  peer.close()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
