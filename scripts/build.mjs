import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

const shared = ['records', 'vite.paths.ts', 'package-lock.json']
const builds = [
  { name: 'client', config: 'vite.config.ts', sources: ['index.html', 'src', 'public', ...shared] },
  { name: 'server', config: 'vite.server.config.ts', sources: ['server', ...shared] },
]

/** Lies inside the built folder, so that whatever else builds there takes it away. */
const fingerprintFile = (/** @type {string} */ name) => join('dist', name, '.built-from')

const changed = builds
  .map((build) => ({ ...build, fingerprint: fingerprintOf([build.config, ...build.sources]) }))
  .filter(({ name, fingerprint }) => {
    const file = fingerprintFile(name)
    return !existsSync(file) || readFileSync(file, 'utf8') !== fingerprint
  })

if (changed.length) {
  if (!existsSync('node_modules/vite'))
    stop('The libraries for the build are missing. Run "npm ci --include=dev" first.')
  console.log(`Building the ${changed.map(({ name }) => name).join(' and the ')}. The next start skips this.`)
  const { build } = await import('vite')
  // On a slow machine, a table of how long each step took would worry newcomers.
  const quietly = { rolldownOptions: { checks: { bundlerTimings: false } } }
  try {
    await Promise.all(changed.map(({ config }) => build({ configFile: config, logLevel: 'warn', build: quietly })))
    for (const { name, fingerprint } of changed) writeFileSync(fingerprintFile(name), fingerprint)
  } catch (error) {
    stop(`The build failed: ${error instanceof Error ? error.message : error}`)
  }
}

/**
 * The contents decide, not the dates: git sets those as it likes.
 * @param {string[]} paths
 */
function fingerprintOf(paths) {
  const hash = createHash('sha256')
  for (const file of paths.flatMap(filesIn)) hash.update(`\n${file}\n`).update(readFileSync(file))
  return hash.digest('hex')
}

/**
 * @param {string} path
 * @returns {string[]}
 */
function filesIn(path) {
  if (!statSync(path).isDirectory()) return path.endsWith('.test.ts') ? [] : [path]
  return readdirSync(path)
    .sort()
    .flatMap((name) => filesIn(join(path, name)))
}

/**
 * @param {string} message
 * @returns {never}
 */
function stop(message) {
  console.error(message)
  process.exit(1)
}
