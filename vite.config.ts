import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { growingSizes } from './vite.growing-sizes.ts'
import { alias } from './vite.paths.ts'

/** Without the calendar, which is large, and which few of them have. */
const PIECES =
  /quasar.src(?!.components.date)|records|src.(mixins|api|components.(lists|screen|dialogs|forms.(?!Date)))/

/**
 * On a poor line every file costs a round trip. Each group takes what its screens need and no group before it has; what
 * is left is a file for each screen.
 */
const whatIsShownTogether = [
  { name: 'index', tags: ['$initial' as const] },
  { name: 'common', minShareCount: 25 },
  { name: 'dashboard', test: /src.(layouts.MainPage|dashboards.Dashboard)\.vue/ },
  // What the screens of teachers and the office are made of, so that none of them waits for the exercises.
  { name: 'pieces', test: PIECES, minShareCount: 6 },
  { name: 'assignments', test: /src.tasks.assignment-list.Assi(Container|ListStud)\.vue/ },
  { name: 'player', test: /src.player.page.ExContentPage\.vue/ },
  { name: 'exercises', test: /src.exercises/, minShareCount: 2 },
]

/** What checks the records is the server's, and weighs more than the player. The client imports their types alone. */
const withoutSchemas: Plugin = {
  name: 'without-schemas',
  enforce: 'pre',
  resolveId(source, importer) {
    if (source === '@feathersjs/typebox') this.error(`${importer} brings the schemas into the browser`)
  },
}

/** The application, as the browser loads it. */
export default defineConfig({
  resolve: { alias },
  plugins: [vue({ template: { transformAssetUrls } }), quasar(), withoutSchemas],
  css: { postcss: { plugins: [growingSizes] } },
  base: './',
  build: {
    outDir: 'dist/client',
    emptyOutDir: true,
    // The oldest browsers that the application is for. tsconfig.browsers.json holds the code to them.
    target: ['chrome94', 'firefox115', 'safari15.4'],
    // The charts, which come only where one is shown.
    chunkSizeWarningLimit: 600,
    rolldownOptions: { output: { codeSplitting: { groups: whatIsShownTogether } } },
  },
})
