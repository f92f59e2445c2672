/** Stored texts may write a character as a backslash, "u" and four hexadecimal digits: gives the character itself. */
export function unescapeUnicode(text: string): string {
  return text.replace(/\\u([0-9a-f]{4})/gi, (_escape, digits: string) => String.fromCharCode(parseInt(digits, 16)))
}
