import { defineConfig } from 'vite'
import { alias } from './vite.paths.ts'

/** The site server, as plain JavaScript that node runs without any tool. */
export default defineConfig({
  resolve: { alias },
  publicDir: false,
  build: {
    ssr: true,
    // The thread's file is looked for beside the code that starts it.
    rolldownOptions: {
      input: ['server/main.ts', 'server/database/embedded/database-thread.js'],
      output: { chunkFileNames: '[name]-[hash].js' },
    },
    outDir: 'dist/server',
    emptyOutDir: true,
    target: 'node20',
    minify: false,
  },
})
