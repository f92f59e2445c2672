// Makes the recordings, pictures and films that an asset, a word or a learner's answer names and the demo lacks:
//   node server/demo/make-media/make.mjs
// To have one made anew, delete its file first. Needs Debian's packages flite and ffmpeg, and chromium for films.
// Drawings to paint or to join are made by hand.
import { join } from 'node:path'
import { runnerImport } from 'vite'

await runnerImport(join(import.meta.dirname, 'make-files.ts'))
