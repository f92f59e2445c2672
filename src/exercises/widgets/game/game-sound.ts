import { platform } from '@/api/platform'
import { settings } from '@/api/settings'

/** Where one of the application's own sounds lies. */
export const gameSoundAddress = (file: string) =>
  `${platform.isMobileApp ? `${settings.STATIC_AUDIO_PATH}/` : ''}statics/${file}`

/** A game goes on without a word where its sound cannot be had. */
export function playGameSound(file: string): void {
  new Audio(gameSoundAddress(file)).play().catch((error) => console.warn(`${file} cannot be heard`, error))
}
