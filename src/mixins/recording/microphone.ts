import { wavFile } from './wav-file'

/** A recording under way. */
export interface Recording {
  /** Ends it and lets go of the microphone. */
  stop(): Promise<Blob>
}

/** Why nothing can be recorded, in words for whoever wanted to. */
export class NoMicrophone extends Error {}

/** Opens the microphone; fails with `NoMicrophone` when there is none to be had. */
export async function startRecording(): Promise<Recording> {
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
    const chunks: Int16Array[] = []
    collector.port.onmessage = ({ data }: MessageEvent<Int16Array>) => chunks.push(data)
    context.createMediaStreamSource(stream).connect(collector).connect(context.destination)
    return {
      async stop() {
        await release()
        return wavFile(chunks, context.sampleRate)
      },
    }
  } catch (error) {
    await release()
    throw error
  }
}
