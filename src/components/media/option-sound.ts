import { ref } from 'vue'
import { mediaAddress } from './media-address'
import { play } from './playing'

/** The option whose sound is heard now, by its file; "" = none. */
export const soundingOption = ref('')

const sound = new Audio()
sound.addEventListener('pause', () => (soundingOption.value = ''))

/** Plays an option's sound from its start. Whoever answers `playAudioForOption` calls this. */
export function playOptionAudio(file: string): void {
  sound.src = mediaAddress('audio', file)
  soundingOption.value = file
  void play(sound)
}
