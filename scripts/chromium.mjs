import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
const USUAL_PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]

/** The browser that the setting CHROMIUM names, or else the first one found on this machine. */
export function findChromium() {
  return process.env.CHROMIUM || findOnPath(NAMES) || USUAL_PLACES.find(isProgram)
}

/** Installs Debian's Chromium on a machine without any, if this user may. */
export function provideChromium() {
  if (findChromium()) return
  if (process.getuid?.() === 0 && findOnPath(['apt-get'])) {
    console.log('Installing Chromium for the browser tests.')
    spawnSync('apt-get update -qq && apt-get install -qq --yes --no-install-recommends chromium', {
      shell: true,
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  if (findChromium()) return
  console.error('The browser tests need Chromium: "sudo apt install chromium", or set CHROMIUM to the path of yours.')
  process.exit(1)
}

/** @param {string[]} names */
function findOnPath(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(isProgram)
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}
