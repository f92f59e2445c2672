import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { alias } from './vite.paths.ts'

/** The application, as the browser loads it. */
export default defineConfig({
  resolve: { alias },
  plugins: [vue({ template: { transformAssetUrls } }), quasar()],
  base: './',
  build: {
    outDir: 'dist/client',
    emptyOutDir: true,
    // The oldest browsers that the application is for. tsconfig.browsers.json holds the code to them.
    target: ['chrome94', 'firefox115', 'safari15.4'],
    // The charts, which come only where one is shown.
    chunkSizeWarningLimit: 600,
  },
})
