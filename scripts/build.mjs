import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { keepFormerVersions } from './former-versions.mjs'
import { provideLibraries } from './libraries.mjs'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

const shared = ['records', 'vite.paths.ts', 'package-lock.json']
const builds = [
  {
    name: 'client',
    config: 'vite.config.ts',
    sources: ['index.html', 'src', 'public', 'vite.growing-sizes.ts', ...shared],
  },
  { name: 'server', config: 'vite.server.config.ts', sources: ['server', ...shared] },
]

/** Lies inside the built folder, so that whatever else builds there takes it away. */
const FINGERPRINT = '.built-from'

/** @param {string} name */
const newFolder = (name) => join('dist', `${name}-${process.pid}`)

const changed = builds
  .map((build) => ({ ...build, fingerprint: fingerprintOf([build.config, ...build.sources]) }))
  .filter((build) => !isBuilt(build))

if (changed.length) {
  await provideLibraries('building')
  console.log(`Building the ${changed.map(({ name }) => name).join(' and the ')}. The next start skips this.`)
  const { build } = await import('vite')
  // On a slow machine, a table of how long each step took would worry newcomers.
  const quietly = { rolldownOptions: { checks: { bundlerTimings: false } } }
  try {
    await Promise.all(
      changed.map(({ name, config }) =>
        build({ configFile: config, logLevel: 'warn', build: { ...quietly, outDir: newFolder(name) } }),
      ),
    )
    changed.forEach(putInPlace)
  } catch (error) {
    stop(`The build failed: ${error instanceof Error ? error.message : error}`)
  }
}

/** @param {{ name: string, fingerprint: string }} build */
function isBuilt({ name, fingerprint }) {
  const file = join('dist', name, FINGERPRINT)
  return existsSync(file) && readFileSync(file, 'utf8') === fingerprint
}

/**
 * Servers that start at once build at once, and the first reads its program while the last still builds.
 * @param {{ name: string, fingerprint: string }} build
 */
function putInPlace(build) {
  const built = newFolder(build.name)
  if (!isBuilt(build)) {
    writeFileSync(join(built, FINGERPRINT), build.fingerprint)
    if (build.name === 'client') keepFormerVersions(join('dist', build.name), built, FINGERPRINT)
    rmSync(join('dist', build.name), { recursive: true, force: true })
    renameSync(built, join('dist', build.name))
  }
  rmSync(built, { recursive: true, force: true })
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
