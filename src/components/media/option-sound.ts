import { ref } from 'vue'
import { mediaAddress, type MediaFolder } from './media-address'
import { play } from './playing'

/** The file of the option's sound that is heard now; "" = none. */
export const soundingOption = ref('')

const sound = new Audio()
for (const end of ['pause', 'error']) sound.addEventListener(end, () => (soundingOption.value = ''))

/** Plays an option's sound from its start. */
export function playOptionAudio(file: string, folder: MediaFolder = 'audio'): void {
  sound.src = mediaAddress(folder, file)
  soundingOption.value = file
  void play(sound)
}
