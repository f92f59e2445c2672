/** The channel to the desktop app's main process; absent everywhere else. */
export interface DesktopShell {
  sendSync(channel: 'request-mainprocess-socket', message: 'get-server'): string
  send(channel: 'request-mainprocess-action', message: 'minimize' | 'close'): void
}

declare global {
  interface Window {
    desktopShell?: DesktopShell
  }
}

export const desktopShell: DesktopShell | undefined = window.desktopShell
