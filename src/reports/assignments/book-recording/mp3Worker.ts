import { createMp3Encoder } from 'wasm-media-encoders'

/** A piece of mono sound to add, or null after the last. The answer is the file, or null when it could not be made. */
export type Piece = { samples: Float32Array; sampleRate: number } | null

const FRAME = 1152

const ready = createMp3Encoder()
const frames: Uint8Array<ArrayBuffer>[] = []
let isConfigured = false

async function encode(piece: Piece) {
  const encoder = await ready
  // The encoder uses its buffer again: what it answers is copied.
  if (!piece) return postMessage(new Blob([...frames, encoder.finalize().slice()], { type: 'audio/mp3' }))
  if (!isConfigured) encoder.configure({ sampleRate: piece.sampleRate, channels: 1, bitrate: 128 })
  isConfigured = true
  for (let from = 0; from < piece.samples.length; from += FRAME) {
    frames.push(encoder.encode([piece.samples.subarray(from, from + FRAME)]).slice())
  }
}

addEventListener('message', ({ data }: MessageEvent<Piece>) =>
  encode(data).catch((error) => {
    console.error(error)
    postMessage(null)
  }),
)
