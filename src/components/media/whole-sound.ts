import { onScopeDispose, ref } from 'vue'

/**
 * Where a sound can be heard and its wave be read, once it is here: each would fetch it for itself. What cannot be had in
 * this way, such as a file of a server that lets nobody read it, is left to the player.
 */
export function useWholeSound(address: string) {
  const isHere = /^($|blob:|data:)/.test(address)
  const whole = ref(isHere ? address : undefined)
  if (isHere) return whole

  const leaving = new AbortController()
  const fetchWhole = async () => {
    const answer = await fetch(address, { signal: leaving.signal })
    if (!answer.ok) throw new Error(answer.statusText)
    return URL.createObjectURL(await answer.blob())
  }
  fetchWhole()
    .catch(() => address)
    .then((found) => (whole.value = found))
  onScopeDispose(() => {
    leaving.abort()
    if (whole.value) URL.revokeObjectURL(whole.value)
  })
  return whole
}
