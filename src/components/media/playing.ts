import { ref, type Ref } from 'vue'
import { notifyFailure } from '@/mixins/notices'

/** The sound or video that was started last: no other can be playing. */
let latest: HTMLMediaElement | undefined

/** Silences whatever plays, wherever it stands. */
export function silence(): void {
  latest?.pause()
}

/** Starts a sound or a video. One thing is heard at a time: what played before pauses. */
export async function play(medium: HTMLMediaElement): Promise<void> {
  if (latest !== medium) silence()
  latest = medium
  try {
    await medium.play()
  } catch (error) {
    const pausedBeforeItBegan = error instanceof DOMException && error.name === 'AbortError'
    if (!pausedBeforeItBegan) notifyFailure(error, 'Cannot play this now')
  }
}

/** What the controls of a sound or video need. Its element takes `events` by `v-on`. */
export function usePlayer(medium: Readonly<Ref<HTMLMediaElement | null>>) {
  const isPlaying = ref(false)
  /** How much has been heard, from 0 to 1. */
  const progress = ref(0)

  function follow() {
    const { currentTime = 0, duration = 0 } = medium.value ?? {}
    progress.value = duration ? currentTime / duration : 0
  }

  function start() {
    if (medium.value) void play(medium.value)
  }

  function pause() {
    medium.value?.pause()
  }

  function stop() {
    pause()
    if (medium.value) medium.value.currentTime = 0
  }

  const events = {
    play: () => (isPlaying.value = true),
    pause: () => (isPlaying.value = false),
    timeupdate: follow,
    ended: stop,
  }

  const toggle = () => (isPlaying.value ? pause() : start())
  return { isPlaying, progress, events, start, pause, stop, toggle }
}
