import { icons } from '@iconify-json/fluent-emoji-flat'

/** A thing from the icon set: its name, its left and top edge, its size, and the id by which a script knows it. */
type Thing = [icon: string, x: number, y: number, size: number, id?: string]

/** A picture put together from several icons, on a sheet 64 wide and 36 high. */
export interface Scene {
  /** What lies behind the things, as SVG. */
  backdrop: string
  things: Thing[]
}

function shapes(name: string) {
  const icon = icons.icons[name]
  if (!icon) throw new Error(`There is no icon named ${name}`)
  return icon.body
}

export const drawIcon = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 32 32">${shapes(name)}</svg>\n`

export function drawScene({ backdrop, things }: Scene) {
  const placed = things.map(
    ([name, x, y, size, id]) =>
      `<svg ${id ? `id="${id}" ` : ''}x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 32 32">${shapes(name)}</svg>`,
  )
  const parts = [backdrop.replace(/\n\s*/g, ''), ...placed].join('\n')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="360" viewBox="0 0 64 36">\n${parts}\n</svg>\n`
}
