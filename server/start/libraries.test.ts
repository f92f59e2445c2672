/*
 * Runs the script that provides the libraries in a child process, inside a temporary program that
 * has just the libraries a case names. The registry is an address on this machine that refuses or
 * stays silent, so no test depends on a network. What counts is the output, the exit code and what
 * is left on the disk.
 */
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { cp, mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises'
import { type AddressInfo, createServer, type Socket } from 'node:net'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const inProduction = ['koa/package.json']
/**
 * The list that npm keeps of its installed packages stands last, so that slice(0, -1) below leaves
 * out just that.
 */
const all = [...inProduction, 'vite/package.json', 'oxlint/package.json', '.package-lock.json']

async function programWith(there: string[]): Promise<string> {
  const program = await mkdtemp(join(tmpdir(), 'libraries-'))
  const write = async (path: string, content: unknown) => {
    await mkdir(dirname(join(program, path)), { recursive: true })
    await writeFile(join(program, path), JSON.stringify(content))
  }
  const needs = {
    engines: { node: '^20.19.0 || >=22.12.0' },
    dependencies: { koa: '1.0.0' },
    devDependencies: { vite: '1.0.0', oxlint: '1.0.0' },
  }
  const packages = Object.fromEntries(
    ['koa', 'vite', 'oxlint'].map((name) => [`node_modules/${name}`, { version: '1.0.0' }]),
  )
  await write('package.json', needs)
  // In a lock file of this version the empty key stands for the program itself, so it repeats the
  // needs of package.json.
  await write('package-lock.json', { lockfileVersion: 3, packages: { '': needs, ...packages } })
  await cp('scripts/libraries.mjs', join(program, 'libraries/libraries.mjs'))
  for (const name of there) await write(join('node_modules', name), {})
  return program
}

/**
 * The import is relative to the working folder, so the child must be started in the program's
 * folder. The version is replaced in the child before the script asks for it.
 */
const scriptFor = (use: string, version = process.versions.node) => [
  '--input-type=module',
  '--eval',
  `import { provideLibraries } from './libraries/libraries.mjs'
   Object.defineProperty(process.versions, 'node', { value: '${version}' })
   await provideLibraries('${use}')`,
]

/**
 * An own cache keeps packages that this machine fetched earlier from filling the gap, and without
 * retries a refused connection fails at once.
 */
const fetchingFrom = (registry: string, program: string) => ({
  ...process.env,
  npm_config_cache: join(program, 'cache'),
  npm_config_registry: registry,
  npm_config_fetch_retries: '0',
})

test.each<[use: string, there: string[], outcome: 'goes on' | 'asks, and goes on' | 'asks, and ends']>([
  ['running', inProduction, 'goes on'],
  ['running', [], 'asks, and ends'],
  ['building', all, 'goes on'],
  ['building', inProduction, 'asks, and ends'],
  ['building', all.filter((name) => !name.startsWith('oxlint')), 'goes on'],
  // Somebody has cut npm short, or has copied the libraries without its list.
  ['building', all.slice(0, -1), 'asks, and goes on'],
  ['testing', all.filter((name) => !name.startsWith('oxlint')), 'asks, and goes on'],
])('without a line, %s with %j %s and loses nothing', async (use, there, outcome) => {
  const program = await programWith(there)
  const libraries = join(program, 'node_modules')
  const { status, stdout, stderr } = spawnSync(process.execPath, scriptFor(use), {
    cwd: program,
    encoding: 'utf8',
    env: fetchingFrom('http://127.0.0.1:1', program),
  })
  expect([stdout.includes('Fetching'), stderr.includes('no line'), status]).toEqual([
    outcome !== 'goes on',
    outcome !== 'goes on',
    outcome === 'asks, and ends' ? 1 : 0,
  ])
  // A recursive listing names folders too: "koa/package.json" is expected together with "koa",
  // while the list of npm has no folder of its own. Where node_modules does not exist, the listing
  // counts as empty.
  expect((await readdir(libraries, { recursive: true }).catch(() => [])).sort()).toEqual(
    [...new Set(there.flatMap((name) => [name, ...(name.includes('/') ? [dirname(name)] : [])]))].sort(),
  )
  await rm(program, { recursive: true })
})

// The range is ^20.19.0 or from 22.12.0 on: 21.7.3 lies between its two parts, and 22.9.0 is too
// early for the second.
test.each<[version: string, outcome: 'fetches them' | 'says so, and ends']>([
  ['18.20.4', 'says so, and ends'],
  ['20.9.0', 'says so, and ends'],
  ['20.19.1', 'fetches them'],
  ['21.7.3', 'says so, and ends'],
  ['22.9.0', 'says so, and ends'],
  ['23.0.0', 'fetches them'],
])('where libraries are missing, Node.js %s %s', async (version, outcome) => {
  const program = await programWith([])
  const { status, stdout, stderr } = spawnSync(process.execPath, scriptFor('running', version), {
    cwd: program,
    encoding: 'utf8',
    env: fetchingFrom('http://127.0.0.1:1', program),
  })
  const fetches = outcome === 'fetches them'
  // The exit code is 1 in either case, since the registry cannot be reached; the output and the
  // dist folder tell the two apart.
  expect([stdout.includes('Fetching'), stderr.includes(version), status]).toEqual([fetches, !fetches, 1])
  expect((await readdir(program)).includes('dist')).toBe(fetches)
  await rm(program, { recursive: true })
})

test('a Ctrl-C ends npm too, and leaves nothing behind', async () => {
  const program = await programWith([])
  // Accepts connections and answers nothing, so npm is still waiting when the signal comes.
  const silent = createServer().listen(0, '127.0.0.1')
  await once(silent, 'listening')
  const env = fetchingFrom(`http://127.0.0.1:${(silent.address() as AddressInfo).port}`, program)
  const start = spawn(process.execPath, scriptFor('running'), { cwd: program, env })
  const [line] = (await once(silent, 'connection')) as [Socket]
  // Unread bytes can hold back the end of a socket, and with it the close that is awaited here.
  const isCut = once(line.on('error', () => undefined).resume(), 'close')
  // The signal goes to the script alone, unlike a Ctrl-C in a terminal, so the cut line shows that
  // the script has ended npm itself.
  start.kill('SIGINT')
  await Promise.all([isCut, once(start, 'exit')])
  expect(await readdir(join(program, 'dist/libraries'))).toEqual([])
  silent.close()
  await rm(program, { recursive: true })
})
