import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import { provideLibraries } from './libraries.mjs'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
await provideLibraries('building')
const { build, createServer } = await import('vite')
process.env.PORT ||= '4433'

// The pages come first: a build would put this process, and so the pages, into production mode.
const pages = await createServer({
  configFile: 'vite.config.ts',
  plugins: [
    {
      name: 'settings',
      transformIndexHtml: () => [
        {
          tag: 'script',
          attrs: { type: 'application/json', id: 'settings' },
          children: JSON.stringify({ PORTS_DATA: [process.env.PORT] }),
          injectTo: 'head',
        },
      ],
    },
  ],
})
await pages.listen()
const address = pages.resolvedUrls?.local[0] ?? ''

/** @type {import('node:child_process').ChildProcess | undefined} */
let siteServer

const serverBuild = await build({ configFile: 'vite.server.config.ts', logLevel: 'warn', build: { watch: {} } })
if (!('on' in serverBuild)) throw new Error('The server is built once instead of at each change.')
serverBuild.on('event', async (event) => {
  if (event.code === 'ERROR') console.error(event.error.message)
  if (event.code !== 'END') return
  if (siteServer?.exitCode === null && siteServer.kill()) await once(siteServer, 'exit')
  siteServer = spawn(process.execPath, ['dist/server/main.js'], { stdio: ['inherit', 'pipe', 'inherit'] })
  // It says where to open its own pages, which do not follow the changes.
  siteServer.stdout?.on('data', (text) => process.stdout.write(`${text}`.replace(/https?:\/\/localhost:\d+/, address)))
})
