/*
 * Plays a script's sounds and moves a cartoon figure in time with them. Each audio element goes
 * into one list and each delay through one set of timers, so stopAllAudio can silence what plays
 * and call off what is still to come. The same happens when the surrounding scope ends, so
 * useScriptSounds has to be called inside an active scope.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import { mediaAddress, staticSoundAddress } from '@/components/media/media-address'
import { playAlong } from '@/mixins/playing'
import { useTimers } from './timers'

/** Milliseconds. */
const JINGLE_BEGINS = 1_000
const JINGLE_ENDS = 7_300
const FAREWELL_TAKES = 2_000

/** The sound files that a script plays itself, and the cartoon figure that may say them. */
export function useScriptSounds() {
  const started: HTMLAudioElement[] = []
  const { later, cancel } = useTimers()
  /** The figure comes (1), speaks (2) and takes its leave (3). */
  const cartoonFrame = ref<1 | 2 | 3>()
  /** Undefined until the opening sound has first been heard. */
  const opening = ref<'playing' | 'over'>()

  function load(address: string) {
    const sound = new Audio(address)
    started.push(sound)
    return sound
  }

  function stopAllAudio() {
    cancel()
    // The list is emptied before the sounds pause, so takeLeave finds its sound gone and shows no
    // farewell.
    started.splice(0).forEach((sound) => sound.pause())
    cartoonFrame.value = undefined
  }
  onScopeDispose(stopAllAudio)

  function play(file: string) {
    const sound = load(mediaAddress('audio', file))
    void playAlong(sound)
    return sound
  }

  function playOpening(file: string) {
    const sound = play(file)
    opening.value = 'playing'
    // Browsers fire "pause" at a sound's natural end too, so this covers ending, stopping and
    // failing.
    for (const end of ['pause', 'error']) sound.addEventListener(end, () => (opening.value = 'over'))
  }

  function playInCartoon(file: string) {
    const jingle = load(staticSoundAddress('cartoon-jingle.mp3'))
    const sound = load(mediaAddress('audio', file))
    function takeLeave() {
      if (!started.includes(sound)) return
      cartoonFrame.value = 3
      later(FAREWELL_TAKES, () => (cartoonFrame.value = undefined))
    }
    cartoonFrame.value = 1
    later(JINGLE_BEGINS, () => void playAlong(jingle))
    later(JINGLE_ENDS, async () => {
      jingle.pause()
      cartoonFrame.value = 2
      sound.addEventListener('pause', takeLeave)
      await playAlong(sound)
      // A sound that did not start fires no "pause", and without this the figure would stay at 2.
      if (sound.error || sound.paused) takeLeave()
    })
    return sound
  }

  return reactive({
    cartoonFrame,
    opening,
    play,
    playInCartoon,
    playOpening,
    playOpeningAfter: (milliseconds: number, file: string) => later(milliseconds, () => playOpening(file)),
    stopAllAudio,
  })
}
