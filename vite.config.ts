import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { alias } from './vite.paths.ts'

/** The application, as the browser loads it. */
export default defineConfig({
  resolve: { alias },
  plugins: [vue({ template: { transformAssetUrls } }), quasar()],
  base: './',
  build: { outDir: 'dist/client', emptyOutDir: true, target: ['chrome90', 'firefox90', 'safari14'] },
})
