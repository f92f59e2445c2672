/** A word of an authored line, with its look. */
export interface StyledWord {
  word?: string
  beautify: string
}

/** A line that authors give as a plain text, or word by word. */
export interface TextOrWords {
  text?: string
  richtext?: StyledWord[]
}

const MARKUP: Record<string, (word: string) => string> = {
  none: (word) => word,
  bold: (word) => `<b>${word}</b>`,
  italic: (word) => `<i>${word}</i>`,
  underline: (word) => `<u>${word}</u>`,
  colour: (word) => `<span style="color: #449eff">${word}</span>`,
  enter: (word) => `<br>${word}`,
}

/** A line of authored words as markup; a word with an unknown look is left out. */
export function styledLine(words: StyledWord[]): string {
  return words.map(({ word, beautify }) => MARKUP[beautify]?.(word ?? '') ?? '').join(' ')
}
