import { onScopeDispose, ref } from 'vue'
import { startRecording, type Recording } from '@/mixins/recording/microphone'
import { finishRecording } from '@/mixins/recording/slips'
import { afterPaint } from '@/mixins/screen/after-paint'

/** Records for listening to oneself: the recording never leaves the page, and ends with it. */
export function usePageRecorder() {
  const isRecording = ref(false)
  const address = ref('')
  /** From the moment at which the microphone is asked for; it answers nothing when that is refused. */
  let running: Promise<Recording | undefined> | undefined

  async function open() {
    const opened = await startRecording()
    if (!opened) isRecording.value = false
    return opened
  }

  async function release() {
    const ending = running
    running = undefined
    await afterPaint()
    const opened = await ending
    return opened && finishRecording(opened, Boolean(address.value))
  }

  async function toggleRecording() {
    isRecording.value = !isRecording.value
    if (isRecording.value) return void (running = open())
    const file = await release()
    if (!file) return
    URL.revokeObjectURL(address.value)
    address.value = URL.createObjectURL(file)
  }

  onScopeDispose(() => {
    void release()
    URL.revokeObjectURL(address.value)
  })

  return { isRecording, address, toggleRecording }
}
