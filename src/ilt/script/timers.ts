import { onScopeDispose } from 'vue'

/** Timers that can be cancelled together, and end with their component. */
export function useTimers() {
  const running: ReturnType<typeof setTimeout>[] = []
  const cancel = () => running.splice(0).forEach(clearTimeout)
  onScopeDispose(cancel)
  return {
    later: (milliseconds: number, work: () => void) => void running.push(setTimeout(work, milliseconds)),
    cancel,
  }
}
