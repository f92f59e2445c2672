import { Platform } from 'quasar'
import { desktopShell } from './desktop-shell'
import { phoneBridge } from './phone-bridge'

/** Where the application runs. */
export const platform = {
  isMobileApp: phoneBridge !== undefined,
  isDesktopShell: phoneBridge === undefined && desktopShell !== undefined,
  isMobileWeb: Platform.is.mobile === true,
  idDesktop: Platform.is.desktop === true,
}
