import { spawnSync } from 'node:child_process'
import { provideChromium } from '../../scripts/chromium.mjs'

/** The tests open the application as it is delivered. */
export default function prepare(): void {
  provideChromium()
  const { status } = spawnSync(process.execPath, ['scripts/build.mjs'], { stdio: 'inherit' })
  if (status !== 0) process.exit(1)
}
