import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'

// A process of its own for the build: the server keeps none of its memory.
const { status } = spawnSync(process.execPath, [fileURLToPath(new URL('build.mjs', import.meta.url))], {
  stdio: 'inherit',
})
if (status !== 0) process.exit(status ?? 1)

await import('../dist/server/main.js')
