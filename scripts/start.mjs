import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'

// A process of its own for the build: the server keeps none of its memory.
const build = fileURLToPath(new URL('build.mjs', import.meta.url))
const { status } = spawnSync(process.execPath, [build], { stdio: 'inherit' })
if (status !== 0) process.exit(1)

try {
  await import('../dist/server/main.js')
} catch (error) {
  console.error(`The server did not start: ${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
