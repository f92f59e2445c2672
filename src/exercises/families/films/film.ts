import { reactive, ref, watchEffect, type Ref } from 'vue'
import { usePlayer } from '@/mixins/playing'

/** The seconds of "hh:mm:ss", with or without a fraction; NaN for any other text. */
export function secondsIn(time: unknown): number {
  const [, hours, minutes, seconds] = /^\s*(\d+):(\d+):(\d+(?:\.\d*)?)\s*$/.exec(String(time)) ?? []
  return Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)
}

export type Film = ReturnType<typeof useFilm>

/** A player whose bar also moves it, and sets its speed and its volume. Times are in seconds. */
export function useFilm(element: Readonly<Ref<HTMLMediaElement | null>>) {
  const { isPlaying, start, pause, toggle } = usePlayer(element)
  const position = ref(0)
  const duration = ref(0)
  const speed = ref(1)
  /** 0 to 10. */
  const volume = ref(10)

  watchEffect(() => {
    // Some phones leave the volume to their keys, and only know silence.
    const sound = { playbackRate: speed.value, volume: volume.value / 10, muted: volume.value === 0 }
    if (element.value) Object.assign(element.value, sound)
  })

  function follow() {
    if (!element.value) return
    isPlaying.value = !element.value.paused
    position.value = element.value.currentTime
    duration.value = Number.isFinite(element.value.duration) ? element.value.duration : 0
  }

  function seek(seconds: number) {
    if (element.value) element.value.currentTime = seconds
    follow()
  }

  const events = { play: follow, pause: follow, timeupdate: follow, durationchange: follow, error: pause }

  return reactive({ isPlaying, position, duration, speed, volume, events, follow, seek, start, pause, toggle })
}

/** The places at which a film stops by itself. */
export interface Stops {
  areOn: boolean
  previous(): void
  next(): void
}

type Control = 'play_pause_button' | 'stop_button' | 'skip' | 'time' | 'speed_button' | 'volume_button' | 'mute_button'

/** What an author lets the bar show. */
export type Controls = Partial<Record<Control, boolean>>
