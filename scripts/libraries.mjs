import { spawn } from 'node:child_process'
import { once } from 'node:events'
import fs, { copyFileSync, existsSync, mkdirSync, readFileSync, renameSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const program = fileURLToPath(new URL('..', import.meta.url))
const libraries = join(program, 'node_modules')

const { dependencies, devDependencies, engines } = JSON.parse(readFileSync(join(program, 'package.json'), 'utf8'))
const neededFor = {
  running: Object.keys(dependencies),
  building: ['vite', ...Object.keys(dependencies)],
  testing: Object.keys({ ...dependencies, ...devDependencies }),
}
/** @typedef {keyof typeof neededFor} Use */

/** @param {Use} use */
const areThere = (use) => neededFor[use].every((name) => existsSync(join(libraries, name, 'package.json')))

/** npm writes this list when all of them are complete. */
const isListed = () => existsSync(join(libraries, '.package-lock.json'))

/**
 * An unfit Node.js would fetch them without the parts for this machine, which a fit one would then miss. To be told so, an
 * old one has to read this file: so it imports no names that Node.js 12 lacks, such as rmSync.
 */
function refuseUnfitNode() {
  const { node } = process.versions
  const needed = []
  for (const range of engines.node.split(' || ')) {
    const least = range.replace(/^\D+/, '')
    const isOpen = range.startsWith('>=')
    const isNewEnough = node.localeCompare(least, 'en', { numeric: true }) >= 0
    if (isNewEnough && (isOpen || parseInt(node) === parseInt(least))) return
    needed.push(`${least} or ${isOpen ? 'newer' : `a later ${parseInt(least)}`}`)
  }
  console.error(`The program needs Node.js ${needed.join(', or ')}, and this is ${node}: see https://nodejs.org.`)
  process.exit(1)
}

/**
 * Fetches the libraries if some are missing. Whoever has what this use needs goes on with it, however old it is.
 *
 * npm begins by removing what is there: so it works aside, and a line that breaks takes nothing away. Of servers that start
 * at once, the first to be done has done it for all.
 * @param {Use} use
 */
export async function provideLibraries(use) {
  const suffice = () => areThere(use) && (use === 'running' || isListed())
  if (suffice()) return
  refuseUnfitNode()
  console.log('Fetching the libraries, some 170 MB. The next time skips this.')
  const aside = join(program, 'dist', 'libraries')
  const own = join(aside, `${process.pid}`)
  try {
    mkdirSync(own, { recursive: true })
    const orders = ['package.json', 'package-lock.json', '.npmrc'].filter((name) => existsSync(join(program, name)))
    for (const name of orders) copyFileSync(join(program, name), join(own, name))
    await runNpm(own)
    if (!suffice()) {
      if (existsSync(libraries)) renameSync(libraries, join(own, 'former'))
      renameSync(join(own, 'node_modules'), libraries)
    }
    fs.rmSync(aside, { recursive: true })
  } catch (error) {
    fs.rmSync(own, { recursive: true, force: true })
    if (suffice()) return
    console.error(`Libraries are missing. ${error instanceof Error ? error.message : error}`)
    // Otherwise those that are there may do.
    if (!areThere('building')) process.exit(1)
  }
}

/** @param {string} folder */
async function runNpm(folder) {
  const isWindows = process.platform === 'win32'
  // What came before a line broke lies in npm's cache. By itself npm would wait more than a minute for a line.
  const patience = '--prefer-offline --fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=10000'
  const npm = spawn(`${isWindows ? '' : 'exec '}npm ci --include=dev --loglevel=error ${patience}`, {
    cwd: folder,
    // On Windows, npm is a script of the shell.
    shell: true,
    // Whoever names node by its path may have no npm on PATH.
    env: { ...process.env, PATH: [dirname(process.execPath), process.env.PATH].join(delimiter) },
    stdio: ['ignore', 'ignore', 'pipe'],
  })
  // After a Ctrl-C, npm by itself would go on until all of them are here.
  const stop = () => {
    npm.kill('SIGKILL')
    npm.once('close', () => {
      fs.rmSync(folder, { recursive: true, force: true })
      process.exit(1)
    })
  }
  process.once('SIGINT', stop)
  let stderr = ''
  npm.stderr.setEncoding('utf8').on('data', (text) => (stderr += text))
  const [status] = await once(npm, 'close')
  process.off('SIGINT', stop)
  if (status === 0) return
  throw new Error(
    /code (EAI_AGAIN|ENOTFOUND|ECONN|ETIMEDOUT|E\w+UNREACH|ERR_SOCKET_TIMEOUT)/.test(stderr)
      ? 'They come from the internet, and this machine has no line to it: try again when it has one.'
      : `npm could not fetch them:\n${stderr}`,
  )
}
