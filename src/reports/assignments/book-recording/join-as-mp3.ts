import type { Piece } from './mp3Worker'

const sampleRate = 44_100

async function fetchSamples(address: string): Promise<Float32Array<ArrayBuffer>> {
  const response = await fetch(address)
  if (!response.ok) throw new Error(`A recording is missing: ${response.status}`)
  const sound = await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(await response.arrayBuffer())
  // One voice at one microphone: a second channel says the same.
  return sound.getChannelData(0).slice()
}

/** Recordings end to end in one file. They go to the worker one by one: a whole book would fill a phone's memory. */
export function joinAsMp3(addresses: string[]): Promise<Blob> {
  const worker = new Worker(new URL('./mp3Worker.ts', import.meta.url), { type: 'module' })

  async function handOver() {
    for (const address of addresses) {
      const samples = await fetchSamples(address)
      worker.postMessage({ samples, sampleRate } satisfies Piece, [samples.buffer])
    }
    worker.postMessage(null)
  }

  return new Promise<Blob>((resolve, reject) => {
    const fail = () => reject(new Error('The MP3 encoder failed'))
    worker.onmessage = ({ data }: MessageEvent<Blob | null>) => (data ? resolve(data) : fail())
    worker.onerror = fail
    handOver().catch(reject)
  }).finally(() => worker.terminate())
}
