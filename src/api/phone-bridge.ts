/** What the phone app's web view offers to the page; absent everywhere else. */
export interface PhoneBridge {
  exitApp(): void
  requestPermissions(permissions: ('RECORD_AUDIO' | 'CAMERA' | 'READ_EXTERNAL_STORAGE')[]): Promise<void>
  lockOrientation(orientation: 'landscape' | 'portrait'): void
  unlockOrientation(): void
  hideSplashScreen(): void
}

declare global {
  interface Window {
    phoneBridge?: PhoneBridge
  }
}

export const phoneBridge: PhoneBridge | undefined = window.phoneBridge
