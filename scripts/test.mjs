import { spawn } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { provideLibraries } from './libraries.mjs'

/**
 * @typedef {object} Step
 * @property {string} name
 * @property {string} command
 * @property {Record<string, string>} [settings]
 * @property {RegExp} [all] Finds how many tests there are in what the runner says,
 * @property {RegExp} [done] and each that has been run.
 */

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
await provideLibraries('testing')

/** Where the runners leave their counts. */
const reports = 'test-results/reports'
rmSync(reports, { recursive: true, force: true })
mkdirSync(reports, { recursive: true })

/** @param {string} name */
const vitest = (name) => `npx vitest run --reporter=default --reporter=json --outputFile.json=${reports}/${name}.json`

/** @type {Step[]} */
const sideBySide = [
  { name: 'format', command: 'npx prettier --check --cache .' },
  { name: 'lint', command: 'npm run lint' },
  { name: 'types', command: 'npm run types' },
  { name: 'build', command: 'npm run build' },
  { name: 'unit', command: vitest('unit') },
]

/** @type {Step[]} */
const oneByOne = [
  {
    name: 'browser',
    command: 'npx playwright test --reporter=list,json',
    settings: { PLAYWRIGHT_JSON_OUTPUT_FILE: `${reports}/browser.json` },
    all: /^Running (\d+) tests/m,
    done: /^ +[✓✘x-] +\d+ /gm,
  },
]
const { TEST_DATABASE_URL } = process.env
if (TEST_DATABASE_URL) {
  oneByOne.push({
    name: 'postgresql',
    command: `${vitest('postgresql')} --project server`,
    settings: { DATABASE_URL: TEST_DATABASE_URL },
  })
}

const total = { passed: 0, failed: 0 }
if (availableParallelism() >= 4) await Promise.all(sideBySide.map(run))
else for (const step of sideBySide) await run(step)
for (const step of oneByOne) await run(step)

console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exit(total.failed ? 1 : 0)

/**
 * Shows what a step said only when it failed.
 * @param {Step} step
 */
async function run({ name, command, settings, all, done }) {
  const start = performance.now()
  console.log(`  ${name} begins`)
  const child = spawn(command, { shell: true, env: { ...process.env, ...settings }, stdio: ['ignore', 'pipe', 'pipe'] })
  let output = ''
  for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', (text) => (output += text))
  const status = await tellingHowFar(new Promise((resolve) => child.on('close', resolve)), () => {
    const count = all?.exec(output)?.[1]
    return count && done && `  ${name}: ${output.match(done)?.length ?? 0} of ${count} tests`
  })

  const { passed, failed, retried } = countsOf(`${reports}/${name}.json`)
  total.passed += passed
  // A step can fail without a failed test: a wrong type, a file that does not load.
  total.failed += status === 0 ? 0 : Math.max(failed, 1)
  const seconds = ((performance.now() - start) / 1000).toFixed(1).padStart(6)
  const counts = [passed && `${passed} passed`, retried && `${retried} of them at the second try`].filter(Boolean)
  console.log(`${status === 0 ? '✓' : '✗'} ${name.padEnd(12)}${seconds} s  ${counts.join(', ')}`)
  if (status !== 0) console.log(`\n${output.trim()}\n`)
}

/**
 * On a terminal in one line that changes, in a log with a line a minute.
 * @template Result
 * @param {Promise<Result>} end
 * @param {() => string | undefined} say
 */
async function tellingHowFar(end, say) {
  const { isTTY } = process.stdout
  const timer = setInterval(
    () => {
      const text = say()
      if (text) process.stdout.write(isTTY ? `\r${text}` : `${text}\n`)
    },
    isTTY ? 1_000 : 60_000,
  )
  try {
    return await end
  } finally {
    clearInterval(timer)
    if (isTTY && say()) process.stdout.write('\r\x1b[K')
  }
}

/** @param {string} file */
function countsOf(file) {
  if (!existsSync(file)) return { passed: 0, failed: 0, retried: 0 }
  const report = JSON.parse(readFileSync(file, 'utf8'))
  return report.stats
    ? {
        passed: report.stats.expected + report.stats.flaky,
        failed: report.stats.unexpected,
        retried: report.stats.flaky,
      }
    : { passed: report.numPassedTests, failed: report.numFailedTests, retried: 0 }
}
