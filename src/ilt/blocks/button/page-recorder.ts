import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { startRecording, type Recording } from '@/mixins/recording/microphone'
import { finishRecording } from '@/mixins/recording/slips'
import { afterPaint } from '@/mixins/screen/after-paint'

/** Records for listening to oneself: the recording never leaves the page, and ends with it. */
export function usePageRecorder() {
  /** From the moment at which the microphone is asked for; it answers nothing when that is refused. */
  const running = shallowRef<Promise<Recording | undefined>>()
  const isRecording = computed(() => running.value !== undefined)
  const address = ref('')

  async function begin() {
    const opening = startRecording(() => void endRecording())
    running.value = opening
    if (!(await opening) && running.value === opening) running.value = undefined
  }

  async function release() {
    const ending = running.value
    running.value = undefined
    await afterPaint()
    const opened = await ending
    return opened && finishRecording(opened, Boolean(address.value))
  }

  async function endRecording() {
    const file = await release()
    if (!file) return
    URL.revokeObjectURL(address.value)
    address.value = URL.createObjectURL(file)
  }

  const toggleRecording = () => (isRecording.value ? endRecording() : begin())

  onScopeDispose(() => {
    void release()
    URL.revokeObjectURL(address.value)
  })

  return { isRecording, address, toggleRecording, endRecording }
}
