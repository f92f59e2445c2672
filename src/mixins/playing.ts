import { ref, type Ref } from 'vue'
import { notifyFailure } from './screen/notices'
import { isRepeated } from './screen/one-press'

/** What was started last: nothing else can be playing. */
let latest: HTMLMediaElement[] = []

/** Silences whatever plays, wherever it stands. */
export function silence(): void {
  latest.forEach((medium) => medium.pause())
}

/** Starts a sound or a video, or several that belong together. What played before pauses. */
export async function play(...media: HTMLMediaElement[]): Promise<void> {
  for (const earlier of latest) if (!media.includes(earlier)) earlier.pause()
  latest = media
  try {
    await Promise.all(media.map((medium) => medium.play()))
  } catch (error) {
    // Paused before it began, or started by itself before the first press: nothing is wrong with it.
    const isHeldBack = error instanceof DOMException && ['AbortError', 'NotAllowedError'].includes(error.name)
    if (!isHeldBack) notifyFailure(error, 'Cannot play this now')
  }
}

/** Starts a sound or a video beside whatever plays. */
export const playAlong = (medium: HTMLMediaElement) => play(...latest.filter(({ paused }) => !paused), medium)

/** The rate at which a film is looked at closely. */
export const SLOW = 0.6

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

  /** Also for a press on a film or a picture, which do not say whether they play. */
  function toggle() {
    if (isRepeated()) return
    if (isPlaying.value) pause()
    else start()
  }

  return { isPlaying, progress, events, start, pause, stop, toggle }
}
