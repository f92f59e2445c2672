import type { PeerSignal } from '@records/live-session'
import { settings } from '@/api/settings'
import { sessionTypes, type SessionType } from './session-types'

const BITS_A_SECOND: Record<string, number> = { audio: 128_000, video: 512_000 }
/** A camera's picture fills a small tile, and goes out up to eight times. */
const CAMERA_WIDTH = 440
const GATHERING_PATIENCE = 3_000
/** A line that does not stand after so long is made anew. Eight lines at once take a slow machine most of a minute. */
const PATIENCE = 60_000
/** One that has failed before it ever stood is tried again after a pause. */
const PAUSE = 5_000

interface Line {
  type: SessionType
  local?: MediaStream
  /** Of the two, the one who makes the offers, so that they never cross. The other only says that it is here. */
  isCaller: boolean
  send(signal: PeerSignal): Promise<unknown>
  onStands(stream?: MediaStream): void
  onLost(): void
}

export type Peer = ReturnType<typeof connectPeer>

/**
 * The line to one other browser, made anew until it stands, and again when it is lost. Offer and answer travel whole,
 * so that their order cannot be mixed up on the way.
 */
export function connectPeer({ type, local, isCaller, send, onStands, onLost }: Line) {
  let connection: RTCPeerConnection | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let attempt = 0

  function beginAfter(pause: number) {
    clearTimeout(timer)
    timer = setTimeout(begin, pause)
  }

  function begin() {
    beginAfter(PATIENCE)
    void trying(isCaller ? offer() : send(null))
  }

  function open(): RTCPeerConnection {
    connection?.close()
    onLost()
    const iceServers = settings.ICE_SERVERS ? (JSON.parse(settings.ICE_SERVERS) as RTCIceServer[]) : []
    const opened = (connection = new RTCPeerConnection({ iceServers }))
    if (local) for (const track of local.getTracks()) opened.addTrack(track, local)
    let stream: MediaStream | undefined
    opened.ontrack = ({ streams }) => (stream = streams[0])
    let hasStood = false
    opened.onconnectionstatechange = () => {
      if (opened.connectionState === 'connected') {
        hasStood = true
        clearTimeout(timer)
        opened.getSenders().forEach(limitBandwidth)
        onStands(stream)
      } else if (opened.connectionState === 'failed') {
        onLost()
        beginAfter(hasStood ? 0 : PAUSE)
      }
    }
    return opened
  }

  function limitBandwidth(sender: RTCRtpSender) {
    const parameters = sender.getParameters()
    const [encoding] = parameters.encodings
    if (!sender.track || !encoding) return
    encoding.maxBitrate = BITS_A_SECOND[sender.track.kind]
    const { width } = sender.track.getSettings()
    if (width && type === 'video') encoding.scaleResolutionDownBy = Math.max(1, width / CAMERA_WIDTH)
    sender.setParameters(parameters).catch((error) => console.warn('The stream goes out at full size', error))
  }

  async function offer() {
    const opened = open()
    const own = local?.getTracks().map(({ kind }) => kind) ?? []
    for (const kind of sessionTypes[type].tracks)
      if (!own.includes(kind)) opened.addTransceiver(kind, { direction: 'recvonly' })
    await describe(opened, 'offer', ++attempt)
  }

  async function describe(opened: RTCPeerConnection, kind: 'offer' | 'answer', of?: number) {
    // Slow machines take seconds for this, and only then is there anything to gather.
    await opened.setLocalDescription()
    await new Promise<void>((done) => {
      const finish = () => opened.iceGatheringState === 'complete' && done()
      opened.onicegatheringstatechange = finish
      finish()
      setTimeout(done, GATHERING_PATIENCE)
    })
    // Another attempt may have begun meanwhile.
    if (opened === connection) await send({ type: kind, sdp: opened.localDescription?.sdp ?? '', attempt: of })
  }

  async function take({ attempt: of, ...description }: NonNullable<PeerSignal>) {
    if (description.type === 'offer') {
      const opened = open()
      await opened.setRemoteDescription(description)
      await describe(opened, 'answer', of)
      // A page from before an update does not say which offer it answers.
    } else if ((of ?? attempt) === attempt) await connection?.setRemoteDescription(description)
  }

  begin()
  return {
    take: (signal: NonNullable<PeerSignal>) => trying(take(signal)),
    close() {
      clearTimeout(timer)
      connection?.close()
    },
  }
}

const trying = (step: Promise<unknown>) => step.catch((error) => console.warn('A line does not stand yet', error))
