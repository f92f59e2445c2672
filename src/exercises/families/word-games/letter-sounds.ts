import { onScopeDispose } from 'vue'
import { staticSoundAddress } from '@/components/media/media-address'
import { silence } from '@/mixins/playing'

/** Where each letter is spoken in the one sound file: offset and length in milliseconds. */
// prettier-ignore
const SEGMENTS: Record<string, [number, number]> = {
  A: [270, 690], B: [1098, 955], C: [2241, 1219], D: [3677, 1057], E: [5072, 901], F: [6216, 839], G: [7342, 1065],
  H: [8675, 902], I: [9870, 833], J: [10948, 983], K: [12193, 1040], L: [13450, 906], M: [14612, 1008],
  N: [15816, 932], O: [16952, 904], P: [18172, 856], Q: [19403, 1098], R: [20888, 821], S: [22043, 811],
  T: [23151, 979], U: [24478, 979], V: [25705, 1015], W: [26996, 964], X: [28218, 974], Y: [29450, 983],
  Z: [30784, 784],
}

/** Says a letter at once. Anything else is silent, and so is all where the sounds cannot be had: the game goes on. */
export function useLetterSounds() {
  let context: AudioContext | undefined
  let letters: AudioBuffer | undefined
  let speaking: AudioBufferSourceNode | undefined

  fetch(staticSoundAddress('abcd.ogg'))
    .then(
      async (response) =>
        (letters = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(await response.arrayBuffer())),
    )
    .catch((error) => console.warn('The letters cannot be heard', error))
  onScopeDispose(() => void context?.close())

  return function sayLetter(letter: string) {
    const [offset, length] = SEGMENTS[letter] ?? []
    if (!letters || !offset || !length) return
    silence()
    speaking?.stop()
    // Made before the first press, it would stay asleep.
    context ??= new AudioContext()
    speaking = context.createBufferSource()
    speaking.buffer = letters
    speaking.connect(context.destination)
    speaking.start(0, offset / 1000, length / 1000)
  }
}
