import { onScopeDispose, ref } from 'vue'
import './shake.css'

/** Milliseconds. */
const SHAKES_FOR = 1_000

/** Shows where a row has landed: the one that is `shaken` takes the class "shake". */
export function useShake() {
  const shaken = ref<number>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function shake(row: number) {
    shaken.value = row
    clearTimeout(timer)
    timer = setTimeout(() => (shaken.value = undefined), SHAKES_FOR)
  }
  onScopeDispose(() => clearTimeout(timer))

  return { shaken, shake }
}
