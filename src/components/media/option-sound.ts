import { ref } from 'vue'
import { play } from '@/mixins/playing'
import { mediaAddress, type MediaFolder } from './media-address'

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
