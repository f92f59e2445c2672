import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

/** The application, as the browser loads it. */
export default defineConfig({
  resolve: { tsconfigPaths: true },
  plugins: [vue({ template: { transformAssetUrls } }), quasar()],
  base: './',
  build: { outDir: 'dist/client', emptyOutDir: true, target: ['chrome90', 'firefox90', 'safari14'] },
})
