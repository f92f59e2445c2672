import { RECORDING_MEGABYTES } from '@records/work/largest-files'
import { notify, notifyFailure } from '../screen/notices'
import { keepFewerSamples } from './fewer-samples'
import { wavFile } from './wav-file'

/** A recording under way. */
export interface Recording {
  /** Ends it and lets go of the microphone. */
  stop(): Promise<Blob>
  /** How much has been heard so far. */
  milliseconds(): number
}

/**
 * Opens the microphone; answers nothing where that fails. `onEnd` is called when the recording cannot go on, and has to
 * be stopped: the microphone is gone, or the file would soon be longer than the server takes. Each time the user has
 * been told why.
 */
export async function startRecording(onEnd: () => void): Promise<Recording | undefined> {
  const stream = await openMicrophone()
  const end = (why: string) => {
    notify(why)
    onEnd()
  }
  try {
    return stream && (await record(stream, end))
  } catch (error) {
    notifyFailure(error, 'The recording could not be started.')
    return undefined
  }
}

async function openMicrophone(): Promise<MediaStream | undefined> {
  const refuse = (why: string) => void notify(why, 'warning')
  if (!navigator.mediaDevices) {
    return refuse('This page may only record over a secure address (https). Please tell your teacher.')
  }
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: true })
  } catch (error) {
    console.warn('The microphone was refused', error)
    const missing = error instanceof DOMException && error.name === 'NotFoundError'
    return refuse(missing ? 'No microphone was found.' : 'Please set the audio permission!!')
  }
}

async function record(stream: MediaStream, end: (why: string) => void): Promise<Recording> {
  const context = new AudioContext()
  const release = async () => {
    stream.getTracks().forEach((track) => track.stop())
    await context.close()
  }
  // Letting go of it is no such event.
  const onGone = () => end('The microphone is gone. The recording ends here, and is kept.')
  stream.getTracks().forEach((track) => track.addEventListener('ended', onGone))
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
      if (hadRoom && length >= mostSamples) end('A recording cannot be longer. It ends here, and is kept.')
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
