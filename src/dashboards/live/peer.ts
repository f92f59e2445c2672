/*
 * Sets up a WebRTC connection to one other browser and hands back the means to offer, to take a
 * signal and to close. One side calls offer; the other passes what arrives to take, which sends an
 * answer, and the first side passes that answer to its own take. Incoming streams go to onStream,
 * a failed connection to onLost.
 */
import type { PeerSignal } from '@records/live-session'
import { settings } from '@/api/settings'
import { sessionTypes, type SessionType } from './session-types'

const BITS_A_SECOND: Record<string, number> = { audio: 128_000, video: 512_000 }
/** A camera's picture fills a small tile, and goes out up to eight times. */
const CAMERA_WIDTH = 440
/**
 * In milliseconds.
 */
const GATHERING_PATIENCE = 3_000

interface Line {
  type: SessionType
  local?: MediaStream
  send(signal: PeerSignal): unknown
  onStream(stream: MediaStream): void
  onLost(): void
}

export type Peer = ReturnType<typeof connectPeer>

/** The line to one other browser. Offer and answer travel whole, so that their order cannot be mixed up on the way. */
export function connectPeer({ type, local, send, onStream, onLost }: Line) {
  const iceServers = settings.ICE_SERVERS ? (JSON.parse(settings.ICE_SERVERS) as RTCIceServer[]) : []
  const connection = new RTCPeerConnection({ iceServers })
  if (local) for (const track of local.getTracks()) connection.addTrack(track, local)
  connection.ontrack = ({ streams: [stream] }) => stream && onStream(stream)
  connection.onconnectionstatechange = () => {
    if (connection.connectionState === 'failed') onLost()
    if (connection.connectionState === 'connected') connection.getSenders().forEach(limitBandwidth)
  }

  function limitBandwidth(sender: RTCRtpSender) {
    // setParameters accepts only the object that getParameters has just given, so that object is
    // changed in place and handed back.
    const parameters = sender.getParameters()
    const [encoding] = parameters.encodings
    if (!sender.track || !encoding) return
    encoding.maxBitrate = BITS_A_SECOND[sender.track.kind]
    const { width } = sender.track.getSettings()
    // A picture 1280 wide is scaled down by 1280 / 440, about 2.9. One 320 wide would give 0.73,
    // which Math.max lifts to 1, as a factor below 1 is not allowed.
    if (width && type === 'video') encoding.scaleResolutionDownBy = Math.max(1, width / CAMERA_WIDTH)
    sender.setParameters(parameters).catch((error) => console.warn('The stream goes out at full size', error))
  }

  async function describe(kind: 'offer' | 'answer') {
    const gathered = new Promise<void>((done) => {
      // The handler must be in place before setLocalDescription, which starts the gathering.
      // Whichever comes first, the end of the gathering or the timeout, settles the promise; the
      // later call does nothing.
      connection.onicegatheringstatechange = () => connection.iceGatheringState === 'complete' && done()
      setTimeout(done, GATHERING_PATIENCE)
    })
    // Without an argument the browser itself makes an offer or an answer, as the state of the
    // connection asks.
    await connection.setLocalDescription()
    await gathered
    // Read only after the wait, so that the text holds the candidates gathered by then.
    await send({ type: kind, sdp: connection.localDescription?.sdp ?? '' })
  }

  return {
    async offer() {
      // With no tracks of its own the offer would ask for no media at all, so each kind is
      // requested for receiving only.
      if (!local)
        for (const kind of sessionTypes[type].tracks) connection.addTransceiver(kind, { direction: 'recvonly' })
      await describe('offer')
    },
    async take(signal: NonNullable<PeerSignal>) {
      await connection.setRemoteDescription(signal)
      if (signal.type === 'offer') await describe('answer')
    },
    close: () => connection.close(),
  }
}
