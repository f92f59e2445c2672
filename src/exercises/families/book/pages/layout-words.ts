/**
 * Turns the layout words stored with a book into class names through a fixed table for each kind
 * of block. Words outside the table are dropped, so stored text cannot bring in other classes.
 */
const SIZES = { small: 'Sm', medium: 'Md', large: 'Lg' }
const SIDES = { left: 'Left', right: 'Right', center: 'Center' }

/**
 * With "width-", "container" and SIZES, the word "width-small" is paired with "containerSm".
 */
const spelled = (word: string, name: string, endings: Record<string, string>) =>
  Object.entries(endings).map(([written, ending]): [string, string] => [word + written, name + ending])

const ALIGNED_AND_INDENTED = [
  ...Object.keys(SIDES).map((side): [string, string] => [side, `text-${side}`]),
  ...spelled('indent-', 'indent', { small: 'Sm', medium: 'Md' }),
]

/**
 * Each name is paired with itself, for words that are already written as class names.
 */
const CLASS_NAMES = ['Sm', 'Md', 'Lg', 'Ribbon', 'Band', 'Full', 'Left', 'Right', 'Center']
  .map((ending) => `container${ending}`)
  .concat('indentSm', 'indentMd')
  .map((name): [string, string] => [name, name])

/** The class of each layout word that a kind of block knows. */
const CLASSES = {
  text: new Map([
    ...ALIGNED_AND_INDENTED,
    ...spelled('text-color-', 'text-', { white: 'white', black: 'black' }),
    ...spelled('width-', 'container', SIZES),
    ...spelled('align-', 'container', SIDES),
  ]),
  image: new Map([
    ...ALIGNED_AND_INDENTED,
    ...CLASS_NAMES,
    ...spelled('container-', 'container', { ...SIZES, ...SIDES }),
  ]),
  video: new Map(CLASS_NAMES),
}

/** Without layout words, a picture or a film takes all the room. */
export function layoutClasses(kind: keyof typeof CLASSES, words?: string): string[] {
  // Only missing words get the default; an empty string is kept and gives no class at all.
  const given = words ?? (kind === 'text' ? '' : 'containerLg containerFull')
  return given.split(' ').flatMap((word) => CLASSES[kind].get(word) ?? [])
}

export const fontSizeIn = (declaration = ''): string | undefined =>
  /font-size\s*:\s*([\d.]+(px|pt|r?em|vw|vh|%))/.exec(declaration)?.[1]
