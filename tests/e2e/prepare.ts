import { execFileSync } from 'node:child_process'
import { provideChromium } from '../../scripts/chromium.mjs'

/** The tests open the application as it is delivered. */
export default function prepare(): void {
  provideChromium()
  execFileSync(process.execPath, ['scripts/build.mjs'], { stdio: 'inherit' })
}
