import { defineConfig } from 'vite'
import { alias } from './vite.paths.ts'

/** The site server, as plain JavaScript that node runs without any tool. */
export default defineConfig({
  resolve: { alias },
  publicDir: false,
  build: {
    ssr: 'server/main.ts',
    outDir: 'dist/server',
    emptyOutDir: true,
    target: 'node20',
    minify: false,
  },
})
