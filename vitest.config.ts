import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { alias } from './vite.paths.ts'

// A zone far from UTC: a date that is off by one shows here first.
process.env.TZ = 'Asia/Kolkata'

// Newer versions of Node have a storage of their own, which would stand in the place of the test browser's.
const hasOwnStorage = process.allowedNodeEnvironmentFlags.has('--experimental-webstorage')

export default defineConfig({
  resolve: { alias },
  plugins: [vue()],
  test: {
    // What a test expects to be reported is news only when the test fails.
    silent: 'passed-only',
    // Generous: a small or busy machine is slow, not broken.
    testTimeout: 90_000,
    hookTimeout: 90_000,
    projects: [
      {
        extends: true,
        test: {
          name: 'client',
          include: ['src/**/*.test.ts', 'records/**/*.test.ts'],
          environment: 'happy-dom',
          execArgv: hasOwnStorage ? ['--no-experimental-webstorage'] : [],
        },
      },
      {
        extends: true,
        test: { name: 'server', include: ['server/**/*.test.ts'], environment: 'node' },
      },
    ],
  },
})
