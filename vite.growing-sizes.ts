import type { Plugin, Rule } from 'postcss'

/** What an exercise is made of. */
const EXERCISE = /\/src\/(exercises|components\/media|player\/stage)\/|\/src\/components\/SortList\.vue/
/** Lines stay as fine as they are. */
const LINES = /^(border|outline|box-shadow)/

/**
 * Sizes are written for a small screen and usual letters, and grow from there:
 *
 * - On a large screen an exercise fills its sheet: each of its sizes counts `--sheet` times (`src/player/stage/sheet.ts`).
 * - Where a browser is set to larger letters, Quasar's fields and tabs are as much larger, and cut none of them.
 */
export const growingSizes: Plugin = {
  postcssPlugin: 'growing-sizes',
  Declaration(declaration) {
    const file = declaration.source?.input.file ?? ''
    const { selector = '' } = declaration.parent as Partial<Rule>
    const { prop, value } = declaration
    if (EXERCISE.test(file)) {
      if (LINES.test(prop) || value.includes('--sheet')) return
      declaration.value = value.replace(/(?<![\w.#-])(\d*\.?\d+)(px|rem|vh)\b/g, (length, number) =>
        Number(number) ? `calc(${length} * var(--sheet, 1))` : length,
      )
    } else if (file.endsWith('/quasar.css') && /\.q-(field|textarea|tab)/.test(selector)) {
      declaration.value = value.replace(/(\d+)px/g, (_, pixels) => `${Number(pixels) / 16}rem`)
    }
  },
}
