// Makes the sounds and pictures that the built-in word lists name and the folder `files` lacks:
//   node server/word-media/make.mjs
// To have one made anew, delete its file first. Needs Debian's packages flite and ffmpeg.
// The licence of the pictures is in picture-licence.txt.
import { join } from 'node:path'
import { runnerImport } from 'vite'

const records = join(import.meta.dirname, '../../records')
await runnerImport(join(import.meta.dirname, 'make-files.ts'), { resolve: { alias: { '@records': records } } })
