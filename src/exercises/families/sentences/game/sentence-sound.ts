import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { mediaAddress } from '@/components/media/media-address'
import { play } from '@/mixins/playing'

/** Milliseconds. */
const BETWEEN_WORDS = 500

/** Says a sentence from the sounds of its words. Paused, it goes on with the same word; changed, it begins anew. */
export function useSentenceSound(files: Readonly<Ref<string[]>>) {
  const isPlaying = ref(false)
  const sound = new Audio()
  let position = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function start() {
    const file = files.value[position]
    if (!file) return rewind()
    isPlaying.value = true
    sound.src = mediaAddress('words_media/audio', file)
    void play(sound)
  }

  function pause() {
    isPlaying.value = false
    clearTimeout(timer)
    sound.pause()
  }

  function rewind() {
    pause()
    position = 0
  }

  sound.addEventListener('ended', () => {
    position++
    timer = setTimeout(start, BETWEEN_WORDS)
  })
  // Another sound has taken its place.
  sound.addEventListener('pause', () => sound.ended || pause())
  sound.addEventListener('error', rewind)
  watch(files, rewind)
  onScopeDispose(pause)

  return { isPlaying, toggle: () => (isPlaying.value ? pause() : start()) }
}
