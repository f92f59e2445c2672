import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { provideLibraries } from './libraries.mjs'

const beside = (/** @type {string} */ path) => new URL(path, import.meta.url)

// An old Node.js could not read an "await" out here, and so could not say which one is needed.
provideLibraries('running').then(start)

async function start() {
  // A process of its own for the build: the server keeps none of its memory.
  const { status } = spawnSync(process.execPath, [fileURLToPath(beside('build.mjs'))], { stdio: 'inherit' })
  if (status !== 0) process.exit(1)

  // From whichever folder a server is started, its pages and its data lie here. A command's files are named from there.
  if (process.argv.length === 2) process.chdir(fileURLToPath(beside('..')))

  try {
    await import(beside('../dist/server/main.js').href)
  } catch (error) {
    console.error(`The server did not start: ${error instanceof Error ? error.message : error}`)
    process.exit(1)
  }
}
