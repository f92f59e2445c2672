/** A text without its marks, and its key: the position of the character before each mark. */
export function brokenAt(mark: string, marked: string) {
  const pieces = marked.split(mark)
  const answer = pieces.slice(1).map((_piece, count) => pieces.slice(0, count + 1).join('').length - 1)
  return { text: pieces.join(''), answer }
}
