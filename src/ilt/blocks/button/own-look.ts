/*
 * Turns a button's authored style into CSS properties: a small centred picture and a border in a
 * group's footer, and colour, border style and corners besides elsewhere.
 */
import type { IltNode } from '@records/content/ilt-page'
import type { CSSProperties } from 'vue'
import { mediaAddress } from '@/components/media/media-address'

/** What a button takes from its authored style. That of a group's footer keeps its colour. */
export function ownLook({ style, useOldStyle }: IltNode, isGroupFooter: boolean): CSSProperties {
  // Outside a footer the style counts only where `useOldStyle` reads "false", be it a boolean or a
  // text; a missing flag yields no look.
  if (!style || (!isGroupFooter && String(useOldStyle) !== 'false')) return {}
  const { background, borderColor, borderStyle, borderRadius } = style
  const picture = background?.image && {
    backgroundImage: `url("${mediaAddress('image', background.image)}")`,
    backgroundSize: '30px',
    backgroundRepeat: 'no-repeat',
    backgroundPosition: 'center',
  }
  if (isGroupFooter) return { ...picture, border: borderColor && `1px solid ${borderColor}` }
  return {
    ...picture,
    backgroundColor: background?.color,
    border: borderColor,
    borderStyle,
    borderRadius: `${borderRadius}px`,
  }
}
