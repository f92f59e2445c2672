import { ref } from 'vue'
import { play, silence } from '@/mixins/playing'
import { mediaAddress, type MediaFolder } from './media-address'

/** The file that is heard now; "" = none. */
const soundingOption = ref('')

export const isSounding = (file: string | undefined): boolean => Boolean(file) && file === soundingOption.value

const sound = new Audio()
for (const end of ['pause', 'error']) sound.addEventListener(end, () => (soundingOption.value = ''))

/** Plays an option's sound from its start. */
export function playOptionAudio(file: string, folder: MediaFolder = 'audio'): void {
  sound.src = mediaAddress(folder, file)
  soundingOption.value = file
  void play(sound)
}

/** The same, but a second press silences it. */
export function toggleOptionAudio(file: string, folder?: MediaFolder): void {
  if (isSounding(file)) silence()
  else playOptionAudio(file, folder)
}
