import { onScopeDispose, ref } from 'vue'
import { NoMicrophone, startRecording, type Recording } from '@/mixins/recording/microphone'
import { isSlip } from '@/mixins/recording/slips'
import { afterPaint } from '@/mixins/screen/after-paint'
import { notify, notifyFailure } from '@/mixins/screen/notices'

/** Records for listening to oneself: the recording never leaves the page, and ends with it. */
export function usePageRecorder() {
  const isRecording = ref(false)
  const address = ref('')
  /** From the moment at which the microphone is asked for; it answers nothing when that is refused. */
  let running: Promise<Recording | undefined> | undefined

  async function open() {
    try {
      return await startRecording()
    } catch (error) {
      isRecording.value = false
      if (error instanceof NoMicrophone) notify(error.message, 'warning')
      else notifyFailure(error, 'The recording could not be started.')
      return undefined
    }
  }

  async function release() {
    const ending = running
    running = undefined
    await afterPaint()
    const recorded = await ending
    const file = recorded?.stop()
    // Begun by a slip, it would take the place of what was said before.
    return recorded && address.value && isSlip(recorded.milliseconds()) ? undefined : file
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
