import { spawnSync } from 'node:child_process'
import { cp, mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const inProduction = ['koa/package.json']
const all = [...inProduction, 'vite/package.json', 'oxlint/package.json', '.package-lock.json']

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
  const program = await mkdtemp(join(tmpdir(), 'libraries-'))
  const libraries = join(program, 'node_modules')
  const write = async (path: string, content: unknown) => {
    await mkdir(dirname(join(program, path)), { recursive: true })
    await writeFile(join(program, path), JSON.stringify(content))
  }
  const needs = { dependencies: { koa: '1.0.0' }, devDependencies: { vite: '1.0.0', oxlint: '1.0.0' } }
  const packages = Object.fromEntries(
    ['koa', 'vite', 'oxlint'].map((name) => [`node_modules/${name}`, { version: '1.0.0' }]),
  )
  await write('package.json', needs)
  await write('package-lock.json', { lockfileVersion: 3, packages: { '': needs, ...packages } })
  await cp('scripts/libraries.mjs', join(program, 'libraries/libraries.mjs'))
  for (const name of there) await write(join('node_modules', name), {})

  const script = `import { provideLibraries } from './libraries/libraries.mjs'; provideLibraries('${use}')`
  const { status, stdout, stderr } = spawnSync(process.execPath, ['--input-type=module', '--eval', script], {
    cwd: program,
    encoding: 'utf8',
    env: {
      ...process.env,
      npm_config_cache: join(program, 'cache'),
      npm_config_registry: 'http://127.0.0.1:1',
      npm_config_fetch_retries: '0',
    },
  })
  expect([stdout.includes('Fetching'), stderr.includes('no line'), status]).toEqual([
    outcome !== 'goes on',
    outcome !== 'goes on',
    outcome === 'asks, and ends' ? 1 : 0,
  ])
  expect((await readdir(libraries, { recursive: true }).catch(() => [])).sort()).toEqual(
    [...new Set(there.flatMap((name) => [name, ...(name.includes('/') ? [dirname(name)] : [])]))].sort(),
  )
  await rm(program, { recursive: true })
})
