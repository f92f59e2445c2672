import { RECORDING_MEGABYTES } from '@records/work/upload'
import { keepFewerSamples } from './fewer-samples'
import { wavFile } from './wav-file'

/** A recording under way. */
export interface Recording {
  /** Ends it and lets go of the microphone. */
  stop(): Promise<Blob>
  /** How much has been heard so far. */
  milliseconds(): number
}

/** Why nothing can be recorded, in words for whoever wanted to. */
export class NoMicrophone extends Error {}

/**
 * Opens the microphone; fails with `NoMicrophone` when there is none to be had. `onFull` is called a few
 * seconds before the file would be longer than the server takes.
 */
export async function startRecording(onFull?: () => void): Promise<Recording> {
  if (!navigator.mediaDevices) {
    throw new NoMicrophone('This page may only record over a secure address (https). Please tell your teacher.')
  }
  let stream: MediaStream
  try {
    stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  } catch (error) {
    console.warn('The microphone was refused', error)
    const missing = error instanceof DOMException && error.name === 'NotFoundError'
    throw new NoMicrophone(missing ? 'No microphone was found.' : 'Please set the audio permission!!')
  }

  const context = new AudioContext()
  const release = async () => {
    stream.getTracks().forEach((track) => track.stop())
    await context.close()
  }
  try {
    await context.audioWorklet.addModule('statics/js/sound-collector.js')
    const collector = new AudioWorkletNode(context, 'sound-collector')
    const { sampleRate, fewer } = keepFewerSamples(context.sampleRate)
    const mostSamples = (RECORDING_MEGABYTES * 1024 * 1024) / 2 - 5 * sampleRate
    const chunks: Int16Array[] = []
    let length = 0
    collector.port.onmessage = ({ data }: MessageEvent<Int16Array>) => {
      const chunk = fewer(data)
      const hadRoom = length < mostSamples
      length += chunk.length
      chunks.push(chunk)
      if (hadRoom && length >= mostSamples) onFull?.()
    }
    context.createMediaStreamSource(stream).connect(collector).connect(context.destination)
    return {
      async stop() {
        await release()
        return wavFile(chunks, sampleRate)
      },
      milliseconds: () => (1000 * length) / sampleRate,
    }
  } catch (error) {
    await release()
    throw error
  }
}
